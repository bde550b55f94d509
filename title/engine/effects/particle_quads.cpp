// Smoke: a quad for each particle, and others in the gaps between them, so that what moves leaves one trail.
#include <algorithm>
#include <cmath>

#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/hidden_effects.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr float kSmallestOfTrail = 0.05f;  ///< metres
constexpr float kLeastAlpha = 1 / 255.f;   ///< that can be seen
constexpr float kClosest = 1.5f;           ///< pixels from one quad of a trail to the next

bool IsTrail(int32_t kind) { return kind >= kEffectMissileSmoke && kind <= kEffectSceneHatch; }

/// A particle, or what is drawn between two of them. In camera space, in plain numbers: there are tens of thousands in
/// a frame.
struct Puff {
  float x, y, z;
  float size, alpha;
};

Puff Between(const Puff& a, const Puff& b, float part) {
  const auto mix = [part](float from, float to) { return from + (to - from) * part; };
  return {mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z), mix(a.size, b.size), mix(a.alpha, b.alpha)};
}

/// What the current view shows.
class Sight {
 public:
  /// A bit for each border of the view that a puff is beyond; 0: it may be seen. What lies between two puffs is beyond
  /// all borders that both are beyond, and beyond no other than those that one of them is.
  uint32_t Beyond(const Puff& puff) const {
    uint32_t beyond = !(puff.z < 0);
    for (int i = 0; i < kBorders; ++i) {
      const auto& [x, y, z, least] = borders_[i];
      beyond |= uint32_t(puff.x * x + puff.y * y + puff.z * z + puff.size < least) << (i + 1);
    }
    return beyond;
  }

 private:
  static constexpr int kBorders = 6;
  struct Border {
    float x, y, z;  ///< inwards
    float least;
  };
  static Border SideOf(const ViewRecord& view, int side) {
    const Vec3& plane = view.sidePlanes[side];
    return {plane.x, plane.y, plane.z, 0};
  }

  const ViewRecord& view_ = ViewCurrent();
  const Border borders_[kBorders] = {SideOf(view_, 0), SideOf(view_, 1),           SideOf(view_, 2),
                                     SideOf(view_, 3), {0, 0, -1, view_.nearClip}, {0, 0, 1, -view_.farClip}};
};

class Smoke {
 public:
  Smoke(const EffectSlot& slot, const SmokeParams& style) : slot_(slot), style_(style), frame_(slot) {}

  void Draw() {
    const auto& particles = slot_.particles;
    Puff newer{};
    uint32_t newerBeyond = 0;
    for (size_t i = particles.size(); i-- > 0;) {
      if (i >= kAhead) ParticleFetch(particles[i - kAhead]);
      const ParticleRecord& particle = *particles[i];
      const Vec3 place = frame_.ToView(particle.position);
      const Puff puff{place.x, place.y, place.z, particle.size, particle.alpha};
      const uint32_t beyond = sight_.Beyond(puff);
      if (i + 1 < particles.size() && !(beyond & newerBeyond)) {
        FillGap(particle, puff, *particles[i + 1], newer, beyond | newerBeyond);
      }
      if (!beyond) DrawPuff(puff, particle.color, particle.angle, particle.picture);
      newer = puff;
      newerBeyond = beyond;
    }
  }

 private:
  static constexpr size_t kAhead = 8;

  void FillGap(const ParticleRecord& particle, const Puff& puff, const ParticleRecord& newerParticle, const Puff& newer,
               uint32_t beyond) {
    if (newer.size < kSmallestOfTrail) return;
    const float step = newer.size * style_.spacing, way = LengthSquared(particle.position - newerParticle.position);
    if (way < step * step) return;
    const int32_t quads = std::min({ToInt(std::sqrt(way) / step), QuadsInSight(puff, newer), Limit()});
    const Vec3 color = newerParticle.color, change = particle.color - color;
    float angle = 0;
    for (int32_t quad = 1; quad <= quads; ++quad) {
      const float part = float(quad) / float(quads + 1);
      const Puff between = Between(newer, puff, part);
      if (beyond && sight_.Beyond(between)) continue;
      if (DrawPuff(between, color + change * part, angle, particle.picture)) angle += style_.turnBetween;
    }
  }
  int32_t Limit() const { return EffectGetKind(slot_.kind).limit; }

  /// How many it takes on the screen: a gap is narrow there when it is seen from its end or from far away.
  int32_t QuadsInSight(const Puff& a, const Puff& b) const {
    const float nearest = std::min(-a.z, -b.z), farthest = std::max(-a.z, -b.z);
    if (nearest <= std::max(a.size, b.size)) return std::numeric_limits<int32_t>::max();
    const float x = a.x / a.z - b.x / b.z, y = a.y / a.z - b.y / b.z;
    const float step = std::min(a.size, b.size) * style_.spacing / farthest;
    return ToInt(std::sqrt(x * x + y * y) / std::max(step, closest_));
  }

  /// False when nobody sees it.
  bool DrawPuff(const Puff& puff, const Vec3& color, float angle, int32_t picture) {
    const float alpha = slot_.intensity * puff.alpha;
    if (alpha <= style_.lowestAlpha) return false;
    const Vec3 center{puff.x, puff.y, puff.z};
    const Vec4 faded = frame_.Color(color, alpha, center);
    const std::optional<StreamRecord> vertices = faded.w > kLeastAlpha ? frame_.Reserve(picture) : std::nullopt;
    if (!vertices) return false;
    const Vec3 normal = FacingQuadBuild(*vertices, {center, {puff.size, puff.size}, angle, faded});
    frame_.Queue(*vertices, normal, puff.z);
    return true;
  }

  const EffectSlot& slot_;
  const SmokeParams& style_;
  const Sight sight_;
  const float closest_ = kClosest / ViewCurrent().focalLength;
  EffectDrawFrame frame_;
};

}  // namespace

void EffectDrawQuads(const EffectSlot& slot, const SmokeParams& style) {
  if (IsTrail(slot.kind) && hiddenEffects.trails) return;
  Smoke(slot, style).Draw();
}

}  // namespace title
