/*
 * Keeps an actor's beam and draws it as a core inside a wider halo. The update copies the end
 * points and the look into actor.beam, and the draw takes them from there, so the update has to
 * run first. With the beam off, the update stores the flags alone and leaves the rest stale, which
 * the draw never reads.
 */
#include "title/game/actors/actor_beam.h"

#include "title/engine/effects/scene_pictures.h"
#include "title/engine/math/math.h"
#include "title/engine/math/random.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

constexpr float kHaloWidth = 3;
constexpr float kHaloReach = 5;  // beyond each end of the core
constexpr float kFlicker = 0.6f;
constexpr int kBeamLayer = 16;

}  // namespace

void ActorUpdateBeamKind27(Actor& actor, const ActorUpdateParams& params) {
  ActorBeam& beam = actor.beam;
  beam.flags = params.paramFlags & (kActorBeamOn | kActorBeamStrong);
  if (!(beam.flags & kActorBeamOn)) return;
  beam.matrix = params.worldMatrix;
  beam.target = params.beamEnd;
  beam.strength[0] = beam.strength[1] = 1;
  beam.width[0] = 1;
  beam.width[1] = kHaloWidth;
}

void ActorDrawBeamKind27(const Actor& actor) {
  const ActorBeam& beam = actor.beam;
  if (!(beam.flags & kActorBeamOn)) return;
  // Chosen once per draw, so that core, halo and all passes flicker together.
  const float intensity = kFlicker > RandFloat() ? kFlicker : 1;

  const Matrix& view = ViewGetViewMatrix();
  const Vec3 start = view.TransformPoint(beam.matrix.Translation());
  const Vec3 end = view.TransformPoint(beam.target);
  // A beam without length has no direction to normalize for the halo's reach.
  if (IsNearZero(end - start)) return;
  const Vec3 reach = Vec3Normalize(end - start) * kHaloReach;

  const int passes = beam.flags & kActorBeamStrong ? 3 : 1;
  for (int pass = 0; pass < passes; ++pass) {
    const auto color = [&](int layer) { return Vec4{1, 1, 1, beam.strength[layer] * intensity}; };
    ObjectManagerUseSlotBeam(0, {start, end, beam.width[0], color(0)}, kBeamLayer);
    ObjectManagerUseSlotBeam(1, {start - reach, end + reach, beam.width[1], color(1)}, kBeamLayer);
  }
}

}  // namespace title
