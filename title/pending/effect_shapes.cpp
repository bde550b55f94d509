// Effects in the plainest shapes: quads that face the camera, and straight bands.
#include <ranges>

#include "title/effects/effect_records.h"

namespace title {
namespace {

// Going backwards lets the particles at the end of the list take their quads first, which matters
// once Reserve reaches the limit of the kind.
void DrawPlainQuads(const EffectSlot& slot) {
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles | std::views::reverse) {
    const Vec3 centre = frame.ToView().TransformPoint(particle->position);
    // Visible points have a negative z in view space, so a centre at 0 or above is dropped. The
    // test comes before Reserve because each reserved quad counts against the limit.
    if (centre.z >= 0 || particle->alpha <= 0 || particle->Age() < 0) continue;
    const std::optional<StreamRecord> vertices = frame.Reserve(particle->picture);
    // Goes on instead of stopping, since Reserve also fails for a picture out of range and the
    // next particle may have a valid one.
    if (!vertices) continue;
    // A height of 0 stands for a square: size 6 and height 0 give a quad of 6 by 6.
    const float height = particle->height ? particle->height : particle->size;
    FacingQuadBuild(*vertices, {.centre = centre,
                                .size = {particle->size, height},
                                .angle = particle->angle,
                                .colour = frame.Colour(*particle, centre)});
    frame.Queue(*vertices, centre.z);
  }
}

// The end must already be in view space, while the particle's position is transformed here. A band
// with either end at or behind the viewer is dropped whole, not clipped.
void DrawBand(EffectDrawFrame& frame, const ParticleRecord& particle, const Vec3& end) {
  const Vec3 start = frame.ToView().TransformPoint(particle.position);
  if (start.z >= 0 || end.z >= 0 || particle.alpha <= 0 || particle.Age() < 0) return;
  const std::optional<StreamRecord> vertices = frame.Reserve(particle.picture);
  if (!vertices) return;
  // The builder gets half the size, so 3 for a particle of size 6.
  FacingBeamBuild(*vertices, {start, end, particle.size / 2, frame.Colour(particle, start)});
  frame.Queue(*vertices, start.z);
}

}  // namespace

void EffectDrawQuads(const EffectSlot& slot, const SmokeParams&) { DrawPlainQuads(slot); }
void EffectDrawStrip(const EffectSlot& slot, const StripParams&) {
  EffectDrawFrame frame(slot);
  // Each band joins a particle to the one before it, hence the start at 1: four particles give at
  // most three bands, and one or none gives no band. Size, colour and picture come from the later
  // particle.
  for (size_t i = 1; i < slot.particles.size(); ++i) {
    DrawBand(frame, *slot.particles[i], frame.ToView().TransformPoint(slot.particles[i - 1]->position));
  }
}
void EffectDrawBillboards(const EffectSlot& slot, const StripParams&) { DrawPlainQuads(slot); }
void EffectDrawSprites(const EffectSlot& slot, const SpriteParams&) { DrawPlainQuads(slot); }
void EffectDrawMainViewQuads(const EffectSlot& slot, const SparkParams& style) {
  // With a length of 0 both ends of a band would fall on one point, so plain quads are drawn
  // instead.
  if (!style.segmentLength) return DrawPlainQuads(slot);
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles) {
    // The end lies ahead along the velocity: a speed of 2 and a segment length of 3 put it 6 away.
    DrawBand(frame, *particle,
             frame.ToView().TransformPoint(particle->position + particle->velocity * style.segmentLength));
  }
}
void EffectDrawModeQuads(const EffectSlot& slot, const ShapeParams& style) {
  if (style.shape != ShapeParams::kAlongVelocity) return DrawPlainQuads(slot);
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles) {
    // Works on a copy, so the slot's particle keeps its place. The copy moves forward by the
    // height along the direction of flight, and the band runs from there back to the true
    // position. Its length is thus the height, whatever the speed.
    ParticleRecord end = *particle;
    end.position += Vec3Normalize(particle->velocity) * particle->height;
    DrawBand(frame, end, frame.ToView().TransformPoint(particle->position));
  }
}

}  // namespace title
