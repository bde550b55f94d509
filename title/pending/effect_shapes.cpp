// Effects whose particles are all drawn as quads that face the camera.
#include <ranges>

#include "title/effects/effect_records.h"

namespace title {
namespace {

void DrawPlainQuads(const EffectSlot& slot) {
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles | std::views::reverse) {
    const Vec3 centre = frame.ToView().TransformPoint(particle->position);
    if (centre.z >= 0 || particle->alpha <= 0) continue;
    const std::optional<StreamRecord> vertices = frame.Reserve(particle->picture);
    if (!vertices) continue;
    FacingQuadBuild(*vertices, {.centre = centre,
                                .size = {particle->size, particle->size},
                                .angle = particle->angle,
                                .colour = frame.Colour(*particle, centre)});
    frame.Queue(*vertices, centre.z);
  }
}

}  // namespace

void EffectDrawQuads(const EffectSlot& slot, const SmokeParams&) { DrawPlainQuads(slot); }
void EffectDrawStrip(const EffectSlot& slot, const StripParams&) { DrawPlainQuads(slot); }
void EffectDrawBillboards(const EffectSlot& slot, const StripParams&) { DrawPlainQuads(slot); }
void EffectDrawSprites(const EffectSlot& slot, const SpriteParams&) { DrawPlainQuads(slot); }
void EffectDrawMainViewQuads(const EffectSlot& slot, const SparkParams&) { DrawPlainQuads(slot); }
void EffectDrawModeQuads(const EffectSlot& slot, const ShapeParams&) { DrawPlainQuads(slot); }

}  // namespace title
