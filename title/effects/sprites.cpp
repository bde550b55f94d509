// Hot air and water: quads that bend what is seen through them.
#include <cmath>
#include <ranges>

#include "title/core/random.h"
#include "title/effects/effect_records.h"
#include "title/pipeline/pause.h"

namespace title {
namespace {

/// How far each corner shifts the picture behind it.
void BendCorners(Vec2* corners, const ParticleRecord& particle, const SpriteParams& style) {
  const float reach = style.cornerReach;
  for (const Vec2& phase : particle.corners) {
    // A wave's shifts follow from the phases its particle carries, so equal phases give equal
    // shifts. The others are drawn anew at each call, between -reach and reach.
    if (style.isWave) {
      *corners++ = {reach * std::sin(phase.x), reach * std::sin(phase.y)};
    } else {
      const float x = RandFloatRange(-reach, reach);
      *corners++ = {x, RandFloatRange(-reach, reach)};
    }
  }
}

}  // namespace

void EffectDrawSprites(const EffectSlot& slot, const SpriteParams& style) {
  // The same seed gives the same row of random numbers, so each corner gets its old shift again as
  // long as the frame number and the particles stay as they are.
  if (PauseIsActive()) RandSeed(EffectGetFrame());  // so that they stand still
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles | std::views::reverse) {
    // A particle without a place reserves no vertices, and one that is skipped here takes no
    // random numbers either.
    const std::optional<Vec3> centre = frame.Place(*particle);
    const std::optional<StreamRecord> vertices = centre ? frame.Reserve(particle->picture) : std::nullopt;
    if (!vertices) continue;
    const Vec3 normal = FacingQuadBuild(*vertices, {.centre = *centre,
                                                    .size = {particle->size, particle->size},
                                                    .angle = particle->angle,
                                                    .colour = frame.Colour({}, particle->alpha, *centre)});
    // Fills the second set of texture coordinates, one entry for each of the particle's corners,
    // before the quad is queued.
    BendCorners(vertices->textureCoordinates[1], *particle, style);
    frame.Queue(*vertices, normal, centre->z);
  }
}

}  // namespace title
