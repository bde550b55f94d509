// Effects that draw nothing.
#include "title/effects/effect_records.h"

namespace title {

void EffectDrawQuads(const EffectSlot&, const SmokeParams&) {}
void EffectDrawStrip(const EffectSlot&, const StripParams&) {}
void EffectDrawBillboards(const EffectSlot&, const StripParams&) {}
void EffectDrawSprites(const EffectSlot&, const SpriteParams&) {}
void EffectDrawMainViewQuads(const EffectSlot&, const SparkParams&) {}
void EffectDrawModeQuads(const EffectSlot&, const ShapeParams&) {}

}  // namespace title
