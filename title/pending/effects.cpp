// Effects without particles.
#include "title/effects/effect_records.h"
#include "title/effects/effect_slots.h"

namespace title {
namespace {

// Carries the callback for the end of the effect. EffectStop and EffectSetWords cast to this type
// without looking at the object's type, so they must be given objects that EffectCreate made.
struct Effect : DisplayObject {
  static constexpr ObjectType kType = kObjectEffect;
  Fn<void(void*)> ended;
  Ptr<void> argument;
};

}  // namespace

DisplayObject* EffectCreate(int32_t, int32_t, const EffectParams&) { return ObjectAlloc<Effect>(); }
// The result tells whether there was an object to work on; the parameters aren't read.
bool EffectApplyParams(DisplayObject* effect, const EffectParams&) { return effect != nullptr; }
DisplayObject* EffectCreateMulti(int32_t kind, int32_t objectList, std::span<const EffectParams> params) {
  // The first set alone is passed on. The span must hold at least one, because front() on an empty
  // span is undefined.
  return EffectCreate(kind, objectList, params.front());
}
bool EffectApplyParamsMulti(DisplayObject* effect, std::span<const EffectParams>) { return effect != nullptr; }
void EffectStop(DisplayObject* effect, bool) {
  if (!effect) return;
  // Copies the callback and its argument before the object is marked free, and calls it last, so
  // the call doesn't depend on a record that may be in use again.
  const Effect end = *static_cast<Effect*>(effect);
  ObjectMarkFree(effect);
  if (end.ended) end.ended(end.argument);
}
bool EffectSetDrift(DisplayObject* effect, const Vec3&) { return effect != nullptr; }
bool EffectSetWorldMotion(DisplayObject* effect, bool) { return effect != nullptr; }
void EffectSetFloat(DisplayObject*, float) {}
// A later call replaces the callback and argument of an earlier one. The argument is only stored
// and handed back, so it must stay valid until the effect ends.
void EffectSetWords(DisplayObject* effect, Fn<void(void*)> ended, void* argument) {
  if (!effect) return;
  static_cast<Effect*>(effect)->ended = ended;
  static_cast<Effect*>(effect)->argument = argument;
}

void EffectSlotsAlloc() {}
void EffectSlotsFree() {}
void EffectSystemInit() {}
void EffectFrameUpdate() {}

std::span<const EffectPicture> EffectGetPictures(int32_t) { return {}; }
// Null means that no particle was made, so callers must test the result.
ParticleRecord* EffectNodeEmit(EffectSlot&, const Vec3&, const Vec3&, const Vec2&) { return nullptr; }
void EffectNodeRelease(EffectSlot&, ParticleRecord*) {}
float EffectGetStep() { return 1; }
float EffectGetViewRoll() { return 0; }

}  // namespace title
