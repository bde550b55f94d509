/*
 * Makes display objects without content and reports the bank file and the stage as loaded from the
 * start. The objects come from MemNew and go back through ObjectRelease, which takes the handle
 * itself. Model queries find nothing playing, so times are 0 and bounds and matrices are null.
 */
#include "title/core/memory.h"
#include "title/models/display_object.h"
#include "title/models/model_bank_file.h"
#include "title/models/model_manager.h"
#include "title/models/model_queries.h"
#include "title/models/scene_objects.h"
#include "title/models/stage_data.h"
#include "title/models/target_watch.h"

namespace title {

void ModelBankFileStart() {}
bool ModelBankFileReady() { return true; }
void ModelBankFileRelease() {}

bool StageLoadedGet() { return true; }

// Has no members, yet C++ gives even an empty struct a size of at least 1, so two live objects
// have different addresses.
struct DisplayObject {};

DisplayObject* ObjectCreateModelEx(uint32_t, const Matrix&, uint32_t, int32_t) { return MemNew<DisplayObject>(); }
DisplayObject* ObjectCreateTypedA(uint32_t, uint32_t, const Vec3&, const Vec3&, const Vec3&, float) {
  return MemNew<DisplayObject>();
}
DisplayObject* ObjectCreateTypedB(const Matrix&, int32_t, float) { return MemNew<DisplayObject>(); }
// Returns null, unlike the other creators here, so its callers must accept that there is no
// object.
DisplayObject* ObjectCreateTypedC(const Matrix&, const Vec3&, float) { return nullptr; }
DisplayObject* ObjectCreateKind5(const Matrix&, const Vec3&, const Vec3&, float) { return MemNew<DisplayObject>(); }
DisplayObject* ObjectCreateKind8(const Matrix&, const Vec3&, const Vec3&) { return MemNew<DisplayObject>(); }
void ObjectSetKindParams(DisplayObject*, const u32*, const f32*, const Matrix*) {}
void ObjectRelease(Ptr<DisplayObject>& object) {
  // The cast drops the type, so no destructor of DisplayObject runs here. That is enough while the
  // struct is empty; a member that needs cleaning up would require the typed pointer.
  MemDelete(static_cast<void*>(object));
  // Keeps the caller from holding a pointer to freed memory.
  object = nullptr;
}

void ModelManagerCreateTask(uint32_t) {}
bool ModelIsPlaying(uint32_t) { return false; }
float ModelGetTime(uint32_t) { return 0; }
const Sphere* ModelGetBounds(uint32_t) { return nullptr; }
const Matrix* ModelGetPartMatrix(uint32_t, int32_t) { return nullptr; }
void ObjectManagerCreateTask(uint32_t) {}
void ObjectManagerUseSlotBeam(int, const Vec3&, const Vec3&, const Vec4&, int, float) {}
void TargetWatchCreateTask() {}

}  // namespace title
