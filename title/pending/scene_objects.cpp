// Objects are made and released, but nothing updates or draws them.
#include "title/models/scene_objects.h"

#include "title/core/memory.h"
#include "title/models/display_object.h"
#include "title/models/quads.h"

namespace title {

void ObjectManagerCreateTask(uint32_t) {}

DisplayObject* ObjectAlloc() {
  // Zeroed memory leaves the release hook null until an owner sets one, which ObjectMarkFree
  // relies on. A failed allocation is passed on as null.
  auto* object = static_cast<DisplayObject*>(MemAllocZeroed(kDisplayObjectSize));
  if (object) object->flags = kObjectInUse;
  return object;
}
// The release hook runs while the object's memory is still valid. The caller's own pointer isn't
// cleared here; ObjectRelease does that.
void ObjectMarkFree(DisplayObject* object) {
  if (!object) return;
  if (object->release) object->release(object);
  MemDelete(static_cast<void*>(object));
}
void ObjectRelease(Ptr<DisplayObject>& handle) {
  // Set before ObjectMarkFree so that the release hook can already see it. Clearing the handle
  // afterwards makes a second release harmless.
  if (handle) handle->flags |= kObjectReleased;
  ObjectMarkFree(handle);
  handle = nullptr;
}
// A null object counts as finished, so waiting for one that couldn't be made doesn't hang.
bool ObjectTestFlag29(const DisplayObject* object) { return !object || (object->flags & kObjectFinished); }
void ObjectSetSuspended(DisplayObject*, bool) {}
void ObjectCallHandler(DisplayObject*) {}
const ObjectList* ObjectGetList(int32_t) { return nullptr; }
bool ObjectListSetup(int32_t, const Matrix&) { return false; }

const GeomStreamHeader* DrawKeyIntern(uint32_t, int32_t, int32_t) { return nullptr; }
void QuadTexCoordsFromImages(QuadTexCoords&, int32_t, int32_t) {}
void QuadSetTexCoords(const StreamRecord&, const QuadTexCoords&) {}
void QuadSetNormals(const StreamRecord&, const Vec3&, int) {}
// Like the builders below, this writes nothing to the stream record and returns a default vector.
Vec3 FacingQuadBuild(const StreamRecord&, const FacingQuad&) { return {}; }
Vec3 FacingBeamBuild(const StreamRecord&, const FacingBeam&) { return {}; }
Vec3 RibbonPairBuild(const StreamRecord&, const RibbonPair&) { return {}; }
Vec3 AnchoredQuadBuild(const StreamRecord&, const AnchoredQuad&) { return {}; }
Vec3 UprightQuadBuild(const StreamRecord&, const UprightQuad&) { return {}; }
Vec3 PointFacingQuadBuild(const StreamRecord&, const PointFacingQuad&) { return {}; }
void ObjectManagerUseSlot(int, const FacingQuad&, int) {}
void ObjectManagerUseSlotBeam(int, const FacingBeam&, int) {}

}  // namespace title
