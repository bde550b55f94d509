// Bundles without effects, and no models.
#include "title/spawn/attached.h"
#include "title/spawn/effect_bundle.h"
#include "title/spawn/screen_copy.h"

namespace title {

void ScreenCopyDraw(const ScreenCopyDrawRecord&) {}

// Clears the caller's handle, so whatever it held before, it refers to no object afterwards.
void AttachCreateInto(int32_t, int32_t, const AttachParams&, Ptr<DisplayObject>& handle) { handle = nullptr; }
void AttachRelease(DisplayObject*) {}
void AttachApplyParams(DisplayObject*, const AttachParams&) {}
void AttachSetMotion(DisplayObject*, const Vec3&) {}
void AttachSetDrift(DisplayObject*, bool) {}
void AttachSlotsAlloc() {}
void AttachSlotsFree() {}

// Kind and parameters have no influence: each call returns what ObjectAlloc gives.
DisplayObject* EffectBundleCreate(int32_t, const EffectBundleParams&) { return ObjectAlloc(); }
// Replaces what the handle held with the object from EffectBundleCreate, unlike AttachCreateInto,
// which leaves it null.
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle) {
  handle = EffectBundleCreate(kind, params);
}
void ObjectSetParams(DisplayObject*, const EffectBundleParams&) {}

}  // namespace title
