#include "title/core/memory.h"
#include "title/effects/effect.h"
#include "title/effects/effect_slots.h"

namespace title {

namespace {
struct Effect {
  Fn<void(void*)> ended;
  Ptr<void> argument;
};
}  // namespace

DisplayObject* EffectCreate(int32_t, int32_t, const EffectParams&) {
  return static_cast<DisplayObject*>(static_cast<void*>(MemNew<Effect>()));
}
bool EffectApplyParams(DisplayObject* effect, const EffectParams&) { return effect != nullptr; }
void EffectStop(DisplayObject* effect, bool) {
  if (!effect) return;
  const Effect end = *static_cast<Effect*>(static_cast<void*>(effect));
  MemDelete(static_cast<void*>(effect));
  if (end.ended) end.ended(end.argument);
}
bool EffectSetDrift(DisplayObject* effect, const Vec3&) { return effect != nullptr; }
void EffectSetFloat(DisplayObject*, float) {}
void EffectSetWords(DisplayObject* effect, Fn<void(void*)> ended, void* argument) {
  if (effect) *static_cast<Effect*>(static_cast<void*>(effect)) = {ended, argument};
}

void EffectSlotsAlloc() {}
void EffectSlotsFree() {}

}  // namespace title
