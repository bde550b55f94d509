// Single quads: lights, sparks, flames, pieces.
#include <algorithm>
#include <ranges>

#include "title/engine/effects/effect_records.h"
#include "title/engine/math/math.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

/// `build(frame, vertices, particle, center)` makes the quad of each particle that can be seen, and returns its normal.
void DrawEach(const EffectSlot& slot, float length, auto build) {
  EffectDrawFrame frame(slot);
  for (const ParticleRecord* const particle : slot.particles | std::views::reverse) {
    // The reach handed to Place is 0 for plain quads; for sparks it is the same product that EndOf
    // uses for the far end of the line.
    const std::optional<Vec3> center = frame.Place(*particle, length * particle->scale.x);
    // A particle without a place takes no vertices, and one that gets no vertices is passed over
    // without calling build.
    const std::optional<StreamRecord> vertices = center ? frame.Reserve(particle->picture) : std::nullopt;
    if (vertices) frame.Queue(*vertices, build(frame, *vertices, *particle, *center), center->z);
  }
}

/// The other end of the line that a spark draws along its way.
Vec3 EndOf(const ParticleRecord& spark, const SparkParams& style, const Vec3& start, const Matrix& toView) {
  // A spark at rest has no direction to normalize; both ends then fall together.
  if (spark.velocity == Vec3{}) return start;
  // The length comes from the scale and the style, not from the speed: a scale of 2 and a segment
  // length of 3 give 6 before toView is applied.
  return start + toView.TransformVector(Vec3Normalize(spark.velocity) * (spark.scale.x * style.segmentLength));
}

}  // namespace

void EffectDrawBillboards(const EffectSlot& slot, const StripParams&) {
  DrawEach(slot, 0,
           [](const EffectDrawFrame& frame, const StreamRecord& vertices, const ParticleRecord& particle,
              const Vec3& center) {
             return FacingQuadBuild(vertices, {.center = center,
                                               .size = {particle.size, particle.size},
                                               .angle = particle.angle + EffectGetViewRoll(),
                                               .color = frame.Color(particle, center)});
           });
}

void EffectDrawMainViewQuads(const EffectSlot& slot, const SparkParams& style) {
  // The view has to be pushed before DrawEach sets up its frame, and stays until the quads are
  // built. It is popped only if the push took place, or the caller's own view would go.
  const bool isPushed = ViewPush(kMainView);
  DrawEach(slot, style.segmentLength,
           [&style](const EffectDrawFrame& frame, const StreamRecord& vertices, const ParticleRecord& particle,
                    const Vec3& center) {
             const Vec4 color = frame.Color(particle, center);
             if (style.segmentLength) {
               return FacingBeamBuild(vertices,
                                      {center, EndOf(particle, style, center, frame.ToView()), particle.size, color});
             }
             return FacingQuadBuild(vertices, {center, {particle.size, particle.size}, particle.angle, color});
           });
  if (isPushed) ViewPop();
}

void EffectDrawModeQuads(const EffectSlot& slot, const ShapeParams& style) {
  const ObjectList* const list = ObjectGetList(slot.objectList);
  const Matrix toWorld = list ? MatrixProduct(slot.matrix, list->matrix) : slot.matrix;
  // Used by the facing shape alone, which builds around a center in view space, so the slot's
  // scale has to reach the size by hand: a scale of 2 by 1 on a size of 3 by 4 gives 6 by 4.
  const Vec3 scale = MatrixGetScale(slot.matrix);
  DrawEach(slot, 0,
           [&](const EffectDrawFrame& frame, const StreamRecord& vertices, const ParticleRecord& particle,
               const Vec3& center) {
             const Vec2 size{particle.size, particle.height};
             const Vec4 color = frame.Color(particle.color, slot.intensity * particle.alpha, center);
             // The shapes differ in the space they work in: two take points put through toWorld
             // along with the view's position and matrix, one takes the particle's own position
             // with ToView, and the last takes the center.
             switch (style.shape) {
               case ShapeParams::kAlongVelocity:
                 return AnchoredQuadBuild(vertices, {toWorld.TransformPoint(particle.position), particle.velocity,
                                                     ViewGetPosition(), size, ViewGetViewMatrix(), color});
               case ShapeParams::kUpright:
                 return UprightQuadBuild(vertices, {toWorld.TransformPoint(particle.position), ViewGetPosition(), size,
                                                    ViewGetViewMatrix(), color});
               case ShapeParams::kAcrossVelocity:
                 return PointFacingQuadBuild(vertices, {particle.position, particle.position + particle.velocity, size,
                                                        particle.angle, frame.ToView(), color});
               case ShapeParams::kFacing:
                 // Leaves the switch instead of returning, so that a value outside the four shapes
                 // gets a facing quad, too.
                 break;
             }
             return FacingQuadBuild(
                 vertices, {center, {scale.x * size.x, scale.y * size.y}, particle.angle + EffectGetViewRoll(), color});
           });
}

}  // namespace title
