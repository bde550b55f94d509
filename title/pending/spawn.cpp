/*
 * Creates no display objects of its own: SpawnCreate returns null, and a bundle becomes one effect
 * of the same kind, made without the bundle's parameters.
 */
#include "title/effects/effect.h"
#include "title/spawn/effect_bundle.h"
#include "title/spawn/screen_copy.h"
#include "title/spawn/spawner.h"

namespace title {

void ScreenCopyDraw(const ScreenCopyDrawRecord&) {}
DisplayObject* SpawnCreate(int32_t, const Vec3&, const Vec3&, int32_t) { return nullptr; }
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams&, Ptr<DisplayObject>& handle) {
  handle = EffectCreate(kind, kNoObjectList, {});
}

}  // namespace title
