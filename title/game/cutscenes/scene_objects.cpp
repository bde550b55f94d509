// What the objects of a scene do in each frame.
#include "title/engine/world/matrix_stack.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

void UpdateObject(Task39Work& work, Task39Object& object) {
  if (object.actor) {
    Task39NodeTreeAnimate(work, object.actor->nodes.front());
    Task39UpdateActorObject(work, object);
  }
  if (object.figure) Task39UpdateTask45Object(work, object);
  if (object.sprite) Task39MarkerUpdate(work, object);
}

}  // namespace

void Task39UpdateObjects(Task39Work& work) {
  Task39ShotUpdate(work);
  MatrixPushLoad(work.baseMatrix);
  for (Task39Object& object : work.objects) {
    // A skipped object keeps its place in its script, so events that fall due meanwhile wait for
    // it.
    if (!object.isActive || (work.isFrozen && !object.runsFrozen)) continue;
    // Events go first, so that their effect shows in the same frame. An object that its own event
    // ends is still updated once below.
    Task39RunObjectEvents(work, object);
    UpdateObject(work, object);
  }
  MatrixPop();
}

}  // namespace title
