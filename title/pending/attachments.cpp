// Bundles without effects.
#include "title/spawn/effect_bundle.h"
#include "title/spawn/screen_copy.h"

namespace title {

void ScreenCopyDraw(const ScreenCopyDrawRecord&) {}

DisplayObject* EffectBundleCreate(int32_t, const EffectBundleParams&) { return ObjectAlloc(); }
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle) {
  handle = EffectBundleCreate(kind, params);
}
void ObjectSetParams(DisplayObject*, const EffectBundleParams&) {}

}  // namespace title
