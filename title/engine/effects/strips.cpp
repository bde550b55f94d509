// Ribbons that join the particles of an effect, from the newest to the oldest.
#include <algorithm>

#include "title/engine/effects/effect_records.h"

namespace title {
namespace {

/// The two sides of a ribbon at one of its particles.
struct Section {
  Vec3 sides[2];
  Vec4 colors[2];
  float place = 0;  ///< on the picture, from its top to its bottom
  Vec3 normal{};
};

// The corners go round the quad: both sides of `from`, then those of `to` in reverse, since the
// same order twice would cross its edges.
void SetQuad(const StreamRecord& vertices, const Section& from, const Section& to) {
  std::ranges::copy(std::initializer_list{from.sides[0], from.sides[1], to.sides[1], to.sides[0]}, vertices.positions);
  std::ranges::copy(std::initializer_list{from.colors[0], from.colors[1], to.colors[1], to.colors[0]}, vertices.colors);
  for (Vec2* const corners : vertices.textureCoordinates) {
    // Read before they are overwritten: corners 0 and 3 span the picture's height. With a top of
    // 0.5, a height of 0.25 and places 0.2 and 0.4, the quad gets 0.55 and 0.6.
    const float top = corners[0].y, height = corners[3].y - top;
    corners[0].y = corners[1].y = top + height * from.place;
    corners[2].y = corners[3].y = top + height * to.place;
  }
}

}  // namespace

void EffectDrawStrip(const EffectSlot& slot, const StripParams& style) {
  const auto& particles = slot.particles;
  if (particles.size() < 2) return;
  EffectDrawFrame frame(slot);
  const auto pointOf = [&](size_t i) { return frame.ToView(particles[i]->position); };
  const size_t newest = particles.size() - 1;
  const Vec3 start = pointOf(newest);

  Vec3 previous{}, point = start;
  Section last;
  for (size_t i = newest + 1; i-- > 0;) {
    const ParticleRecord& particle = *particles[i];
    // The oldest particle has none behind it and stands in as its own neighbour.
    const Vec3 next = i > 0 ? pointOf(i - 1) : point;
    Section section;
    section.normal = RibbonPairBuild({.positions = section.sides, .colors = section.colors},
                                     {.previous = i < newest ? &previous : nullptr,
                                      .point = point,
                                      .next = &next,
                                      .halfWidth = particle.size,
                                      .color = frame.Color(particle, point)});
    // Four particles with a start of 0 get 0, 0.25, 0.5 and 0.75; with a later start the places
    // are held at the picture's end.
    section.place = std::min(style.textureStart + float(newest - i) / float(particles.size()), 1.f);
    // The newest particle only leaves its section for the next pass, so n particles make n - 1
    // quads.
    if (i < newest) {
      const std::optional<StreamRecord> vertices = frame.Reserve(particle.picture);
      if (!vertices) return;
      SetQuad(*vertices, last, section);
      // Every quad goes in with the newest particle's depth, not its own.
      frame.Queue(*vertices, section.normal, start.z);
    }
    last = section;
    previous = point;
    point = next;
  }
}

}  // namespace title
