// Hot air and water: quads that bend what is seen through them.
#include <cmath>
#include <random>
#include <ranges>

#include "title/engine/effects/effect_records.h"

namespace title {
namespace {

/// How far each corner shifts the picture behind it.
void BendCorners(Vec2* corners, const ParticleRecord& particle, const SpriteParams& style, std::minstd_rand& random) {
  const float reach = style.cornerReach;
  std::uniform_real_distribution<float> shift(-reach, reach);
  for (const Vec2& phase : particle.corners) {
    if (style.isWave) {
      *corners++ = {reach * std::sin(phase.x), reach * std::sin(phase.y)};
    } else {
      const float x = shift(random);
      *corners++ = {x, shift(random)};
    }
  }
}

}  // namespace

void EffectDrawSprites(const EffectSlot& slot, const SpriteParams& style) {
  // These numbers are its own: what is drawn changes nothing in the game, and stands still in a pause.
  constexpr uint32_t kApart = 0x9E3779B9;
  std::minstd_rand random((EffectGetFrame() + 1) * kApart);
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles | std::views::reverse) {
    const std::optional<Vec3> center = frame.Place(*particle);
    const std::optional<StreamRecord> vertices = center ? frame.Reserve(particle->picture) : std::nullopt;
    if (!vertices) continue;
    const Vec3 normal = FacingQuadBuild(*vertices, {.center = *center,
                                                    .size = {particle->size, particle->size},
                                                    .angle = particle->angle,
                                                    .color = frame.Color({}, particle->alpha, *center)});
    BendCorners(vertices->textureCoordinates[1], *particle, style, random);
    frame.Queue(*vertices, normal, center->z);
  }
}

}  // namespace title
