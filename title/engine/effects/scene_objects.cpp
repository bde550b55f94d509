/*
 * Keeps the scene's display objects in a fixed set of rooms, and runs their update, draw and
 * release callbacks from two tasks. ObjectAlloc moves a room from the free list to the end of the
 * object list. Ending an object only clears its in-use flag; the next update calls its release
 * callback and puts the room back. The scene exists from the main task's init to its destroy, so
 * the functions that other code calls have to allow for its absence.
 */
#include "title/engine/effects/scene_objects.h"

#include <array>
#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/attached.h"
#include "title/engine/effects/effect_slots.h"
#include "title/engine/effects/flares.h"
#include "title/engine/effects/point_chains.h"
#include "title/engine/effects/scene_pictures.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/display_object.h"

namespace title {
namespace {

// Every room has the full object size, with the common part in front and the rest for the object's
// own data, so any room fits any object.
struct alignas(kDisplayObjectAlignment) ObjectRoom : DisplayObject {
  std::byte data[kDisplayObjectSize - sizeof(DisplayObject)];
};

struct Scene {
  static constexpr size_t kRooms = 1024;

  List<ObjectRoom> objects;  ///< from the oldest to the newest
  // All rooms are made at once. Splicing moves list nodes without copying, so a pointer to an
  // object stays valid while its room changes lists.
  List<ObjectRoom> freeRooms = List<ObjectRoom>(kRooms);
  std::array<ObjectList, kObjectListCount> lists;

  void RemoveReleased() {
    for (auto object = objects.begin(); object != objects.end();) {
      if (object->flags & kObjectInUse) {
        ++object;
        continue;
      }
      if (object->release) object->release(&*object);
      // The iterator steps on before its node leaves the list; otherwise the loop would go on in
      // the free rooms. Freed rooms go to the front, where ObjectAlloc takes them, so an address
      // may soon belong to a new object.
      freeRooms.splice(freeRooms.begin(), objects, object++);
    }
  }
};
std::optional<Scene> scene;

void UpdateObject(DisplayObject& object, bool evenSuspended) {
  if (!(object.flags & kObjectInUse)) return;
  const bool runs = evenSuspended || !(object.flags & kObjectSuspended);
  if (runs && object.updateGroup == kUpdatedWithObjects && object.update) object.update(&object);
  constexpr uint32_t kDone = kObjectEndsWhenFinished | kObjectFinished;
  // Needs both flags, so a finished object stays if it was not asked to end. It is only marked
  // here, because the caller is still walking the list.
  if ((object.flags & kDone) == kDone) object.flags &= ~kObjectInUse;
  ++object.updateCount;
}

void ObjectManagerInit(void*) {
  scene.emplace().lists.fill({Matrix::Identity(), Matrix::Identity()});
  EffectSystemInit();
  PointChainKindsInit();
  FlareListInit();
  AttachSlotsAlloc();
  ScenePicturesPrepare();
}

void ObjectManagerUpdate(void*) {
  WorkerPoolWaitIdle();  // they move the particles of effects
  for (ObjectRoom& object : scene->objects) UpdateObject(object, false);
  // Comes after the loop, so that whatever ended during this update is gone before the frame is
  // drawn.
  scene->RemoveReleased();
  EffectFrameUpdate();
  FlareListUpdate();
}

void ObjectManagerDraw(void*) {
  WorkerPoolWaitIdle();
  for (ObjectRoom& object : scene->objects) {
    const bool isShown = (object.flags & (kObjectInUse | kObjectSuspended)) == kObjectInUse;
    if (isShown && object.draw) object.draw(&object);
  }
  FlareListDraw();
}

void ObjectManagerDestroy(void*) {
  FlareListClear();
  AttachSlotsFree();
  scene.reset();
}

void ObjectEosoUpdate(void*) {
  // This task has no init of its own and may run while there is no scene.
  if (!scene) return;
  for (ObjectRoom& object : scene->objects) {
    // UpdateObject skips the callback of these objects, but still counts their updates and ends
    // them.
    const bool isUpdated = (object.flags & kObjectInUse) && object.updateGroup == kUpdatedBeforeObjects;
    if (isUpdated && object.update) object.update(&object);
  }
}

}  // namespace

void ObjectManagerCreateTask(uint32_t runMode) {
  TaskRecord* const objects = TaskCreateById(TaskId::Objects, 0, TaskClass::Objects);
  TaskSetCallbacks(objects, {.init = ObjectManagerInit,
                             .update = ObjectManagerUpdate,
                             .destroy = ObjectManagerDestroy,
                             .draw = ObjectManagerDraw});
  TaskSetRunFlags(objects, runMode);
  TaskStart(objects);

  TaskRecord* const earlyObjects = TaskCreateTagged(TaskTag("EOSO"), 0, TaskClass::EarlyObjects);
  TaskSetCallbacks(earlyObjects, {.update = ObjectEosoUpdate});
  TaskSetRunFlags(earlyObjects, runMode);
}

DisplayObject* ObjectAlloc() {
  // Rooms whose objects have ended count as taken until the next update removes them.
  if (!scene || scene->freeRooms.empty()) return nullptr;
  scene->objects.splice(scene->objects.end(), scene->freeRooms, scene->freeRooms.begin());
  ObjectRoom& object = scene->objects.back();
  // Clears the callbacks and data of the room's former object.
  object = {};
  object.flags = kObjectInUse;
  return &object;
}

void ObjectRelease(Ptr<DisplayObject>& handle) {
  // Without a scene the room no longer exists, so the object is left untouched and only the handle
  // is cleared.
  if (handle && scene) handle->flags = (handle->flags & ~kObjectInUse) | kObjectReleased;
  handle = nullptr;
}
void ObjectMarkFree(DisplayObject* object) {
  if (object) object->flags &= ~kObjectInUse;
}

// Null counts as finished, so waiting for an object that could not be created ends at once.
bool ObjectTestFlag29(const DisplayObject* object) { return !object || (object->flags & kObjectFinished); }
void ObjectSetSuspended(DisplayObject* object, bool suspended) {
  if (!object) return;
  object->flags &= ~kObjectSuspended;
  if (suspended) object->flags |= kObjectSuspended;
}
void ObjectCallHandler(DisplayObject* object) {
  if (!object) return;
  WorkerPoolWaitIdle();  // it may be an effect whose particles are still moved
  // Updates at once, even if suspended. This counts as an update and can end the object.
  UpdateObject(*object, true);
}

const ObjectList* ObjectGetList(int32_t list) {
  return scene && list >= 0 && list < kObjectListCount ? &scene->lists[list] : nullptr;
}
bool ObjectListSetup(int32_t list, const Matrix& matrix) {
  // Serves as the check of both the scene and the range.
  if (!ObjectGetList(list)) return false;
  // Matrix and inverse are replaced together, so that they always match.
  scene->lists[list] = {matrix, MatrixInverse(matrix)};
  return true;
}

}  // namespace title
