// Smoke: a quad for each particle, and others in the gaps between them, so that what moves leaves one trail.
#include <algorithm>
#include <cmath>
#include <utility>

#include "title/effects/effect_records.h"
#include "title/screens/option_queries.h"
#include "title/stagestate/view.h"

namespace title {
namespace {

constexpr float kSmallestOfTrail = 0.05f;  ///< metres
constexpr float kLeastAlpha = 1 / 255.f;   ///< that can be seen
constexpr float kClosest = 1.5f;           ///< pixels from one quad of a trail to the next

/// How far apart the quads of a trail may lie, in parts of their size.
float SpacingAt(const SmokeParams& style, float age) {
  if (age >= style.lastAge) return style.lastSpacing;
  if (age <= style.firstAge) return style.firstSpacing;
  const float part = (age - style.firstAge) / (style.lastAge - style.firstAge);
  return std::lerp(style.firstSpacing, style.lastSpacing, part);
}

bool IsTrail(int32_t kind) { return kind >= 1 && kind <= 8; }

/// A particle, or what is drawn between two of them.
struct Puff {
  const Vec3 &position, &colour;
  float size, alpha;
};

class Smoke {
 public:
  Smoke(const EffectSlot& slot, const SmokeParams& style) : slot_(slot), style_(style), frame_(slot) {}

  void Draw() {
    float newer = 0, spacing = slot_.particles.empty() ? 0 : SpacingAt(style_, slot_.particles.back()->Age());
    for (size_t i = slot_.particles.size(); i-- > 0;) {
      const ParticleRecord& particle = *slot_.particles[i];
      const float older = i > 0 ? SpacingAt(style_, slot_.particles[i - 1]->Age()) : 0;
      const float mean = (newer + spacing + older) / (i > 0 ? 3 : 2);
      if (i + 1 < slot_.particles.size()) FillGap(particle, *slot_.particles[i + 1], mean);
      DrawPuff({particle.position, particle.colour, particle.size, particle.alpha}, particle.angle, particle.picture);
      newer = std::exchange(spacing, older);
    }
  }

 private:
  void FillGap(const ParticleRecord& particle, const ParticleRecord& newer, float spacing) {
    if (newer.size < kSmallestOfTrail) return;
    const float step = newer.size * spacing;
    const Vec3 way = particle.position - newer.position;
    if (Dot(way, way) < step * step) return;
    const int32_t quads =
        std::min({ToInt(Length(way) / step), QuadsInSight(particle, newer, spacing), EffectGetKind(slot_.kind).limit});
    const Vec3 change = particle.colour - newer.colour;
    float angle = 0;
    for (int32_t quad = 1; quad <= quads; ++quad) {
      const float part = float(quad) / float(quads + 1);
      const Vec3 position = newer.position + way * part, colour = newer.colour + change * part;
      const Puff puff{position, colour, std::lerp(newer.size, particle.size, part),
                      std::lerp(newer.alpha, particle.alpha, part)};
      if (DrawPuff(puff, angle, particle.picture)) angle += style_.turnBetween;
    }
  }

  /// How many it takes on the screen: a gap is narrow there when it is seen from its end or from far away.
  int32_t QuadsInSight(const ParticleRecord& particle, const ParticleRecord& newer, float spacing) const {
    const Vec3 from = frame_.ToView(newer.position), to = frame_.ToView(particle.position);
    const float nearest = std::min(-from.z, -to.z), farthest = std::max(-from.z, -to.z);
    if (nearest <= std::max(newer.size, particle.size)) return std::numeric_limits<int32_t>::max();
    const float way = std::hypot(from.x / from.z - to.x / to.z, from.y / from.z - to.y / to.z);
    const float step = std::min(newer.size, particle.size) * spacing / farthest;
    return ToInt(way / std::max(step, kClosest / ViewCurrent().focalLength));
  }

  bool DrawPuff(const Puff& puff, float angle, int32_t picture) {
    const float alpha = slot_.intensity * puff.alpha;
    if (alpha <= style_.lowestAlpha) return false;
    const Vec3 centre = frame_.ToView(puff.position);
    if (centre.z >= 0 || !ViewSphereVisible(centre, puff.size)) return false;
    const Vec4 colour = frame_.Colour(puff.colour, alpha, centre);
    const std::optional<StreamRecord> vertices = colour.w > kLeastAlpha ? frame_.Reserve(picture) : std::nullopt;
    if (!vertices) return false;
    const Vec3 normal = FacingQuadBuild(*vertices, {centre, {puff.size, puff.size}, angle, colour});
    frame_.Queue(*vertices, normal, centre.z);
    return true;
  }

  const EffectSlot& slot_;
  const SmokeParams& style_;
  EffectDrawFrame frame_;
};

}  // namespace

void EffectDrawQuads(const EffectSlot& slot, const SmokeParams& style) {
  if (IsTrail(slot.kind) && OptIsByte10Is1Or3()) return;
  Smoke(slot, style).Draw();
}

}  // namespace title
