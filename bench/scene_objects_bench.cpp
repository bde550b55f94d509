/*
 * Measures a frame of the task system while the object manager holds as many objects as it will
 * give out. Each has a small update function, so the cost is mainly that of going through them.
 */
#include "bench/ratio.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/world/display_object.h"

namespace {

using namespace title;

struct Drifting : DisplayObject {
  static constexpr ObjectType kType = kObjectSpawned;
  Vec3 place, speed;
};

bool FillScene() {
  TaskSystemInit(nullptr, nullptr);
  ObjectManagerCreateTask(0);
  // Allocates until the manager returns null, so the scene is full whatever its limit is.
  while (Drifting* const object = ObjectAlloc<Drifting>()) {
    object->speed = {1, 2, 3};
    // The plus turns the lambda into a plain function pointer; it can therefore capture nothing
    // and gets its object as an argument.
    object->update = +[](Drifting* one) { one->place += one->speed; };
  }
  return true;
}

const bench::Ratio kObjects{"Update pass over 1,024 display objects, to 5 % of a frame", 1,
                            [] {
                              // The static fills the scene at the first call only; later calls
                              // just run a frame.
                              static const bool isFull = FillScene();
                              TaskRunFrame();
                              return isFull;
                            },
                            bench::PartOfAFrame(0.05)};

}  // namespace
