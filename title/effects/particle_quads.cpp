// Smoke: a quad for each particle, and others in the gaps between them, so that what moves leaves one trail.
#include <algorithm>

#include "title/effects/effect_records.h"
#include "title/screens/option_queries.h"
#include "title/stagestate/view.h"

namespace title {
namespace {

constexpr float kSmallestOfTrail = 0.05f;  ///< metres
constexpr float kLeastAlpha = 1 / 255.f;   ///< that can be seen

/// How far apart the quads of a trail may lie, in parts of their size.
float SpacingAt(const SmokeParams& style, float age) {
  if (age >= style.lastAge) return style.lastSpacing;
  if (age <= style.firstAge) return style.firstSpacing;
  const float part = (age - style.firstAge) / (style.lastAge - style.firstAge);
  return std::lerp(style.firstSpacing, style.lastSpacing, part);
}

bool IsTrail(int32_t kind) { return kind >= 1 && kind <= 8; }

/// What is drawn of a particle, or between two of them.
struct Puff {
  Vec3 position, colour;
  float size, alpha;
};
Puff PuffOf(const ParticleRecord& particle) {
  return {particle.position, particle.colour, particle.size, particle.alpha};
}
Puff Between(const Puff& a, const Puff& b, float part) {
  return {a.position + (b.position - a.position) * part, a.colour + (b.colour - a.colour) * part,
          std::lerp(a.size, b.size, part), std::lerp(a.alpha, b.alpha, part)};
}

class Smoke {
 public:
  Smoke(const EffectSlot& slot, const SmokeParams& style) : slot_(slot), style_(style), frame_(slot) {}

  void Draw() {
    for (size_t i = slot_.particles.size(); i-- > 0;) {
      if (i + 1 < slot_.particles.size()) FillGap(i);
      const ParticleRecord& particle = *slot_.particles[i];
      DrawPuff(PuffOf(particle), particle.angle, particle.picture);
    }
  }

 private:
  /// Up to the next newer particle.
  void FillGap(size_t i) {
    const ParticleRecord &particle = *slot_.particles[i], &newer = *slot_.particles[i + 1];
    if (newer.size < kSmallestOfTrail) return;
    float spacings = SpacingAt(style_, particle.Age()) + SpacingAt(style_, newer.Age()), count = 2;
    if (i > 0) spacings += SpacingAt(style_, slot_.particles[i - 1]->Age()), ++count;
    const float distance = Length(particle.position - newer.position);
    const int32_t quads = std::min(ToInt(distance / (newer.size * spacings / count)), EffectGetKind(slot_.kind).limit);
    const Puff first = PuffOf(newer), last = PuffOf(particle);
    float angle = 0;
    for (int32_t quad = 1; quad <= quads; ++quad) {
      const Puff puff = Between(first, last, float(quad) / float(quads + 1));
      if (DrawPuff(puff, angle, particle.picture)) angle += style_.turnBetween;
    }
  }

  bool DrawPuff(const Puff& puff, float angle, int32_t picture) {
    const float alpha = slot_.intensity * puff.alpha;
    if (alpha <= style_.lowestAlpha) return false;
    const Vec3 centre = frame_.ToView().TransformPoint(puff.position);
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
