// Lights on an actor: each shines around itself, and some also towards the camera.
#include "title/engine/effects/effect.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/math/math.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_bodies.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

// Full strength begins where the cosine reaches 1 / 1.5, about 0.67, so within some 48 degrees of
// the point's direction.
constexpr float kFacingGain = 1.5f;

constexpr uint32_t kDarkEnvironment = 1;  // the class of environments in which lights are seen from afar

/// The effects of a point by its effectSelect: 0, 2, or another one.
struct PointEffects {
  EffectKind towardsCamera;
  EffectKind around[4];  ///< by the class of the environment
};
constexpr PointEffects kPointEffects[] = {
    {kEffectRedLightInView, {kEffectRedLight, kEffectRedNightLight, kEffectRedLight, kEffectRedLight}},
    {kEffectGreenLightInView, {kEffectGreenLight, kEffectGreenNightLight, kEffectGreenLight, kEffectGreenLight}},
    {kEffectWhiteLightInView, {kEffectWhiteLight, kEffectWhiteNightLight, kEffectWhiteLight, kEffectWhiteLight}},
};
const PointEffects& EffectsOf(const EffectPoint& point) {
  return kPointEffects[point.effectSelect == 0 ? 0 : point.effectSelect == 2 ? 1 : 2];
}

uint32_t FlagsOf(const Actor& actor, const ActorUpdateParams& params) {
  return HiddenWith(params) | (actor.flags & kActorForStage ? 0u : kEffectFixedStep);
}

// spinPivots runs parallel to the point list, so place must be the point's index in the whole
// list. With a spinAngle of 25 a point of type 0 turns by 25 degrees about the pivot's axes and
// one of another type by -25.
void ApplyWing(const Actor& actor, const EffectPoint& point, size_t place, int32_t wing) {
  const SpinPivot* pivots = actor.paramBlock->spinPivots;
  if (pivots) ActorApplyWing(actor, pivots[place], wing, point.type == 0 ? kWingForwards : kWingBackwards);
}

// Gives these effects positions in view space, as the stack starts from the view matrix times the
// world matrix.
void UpdateTowardsCamera(Actor& actor, const ActorUpdateParams& params, std::span<const EffectPoint> points) {
  MatrixPushLoad(ViewGetMain().viewMatrix);
  MatrixMultiply(params.worldMatrix);
  EffectParams effect{.flags = FlagsOf(actor, params)};
  for (size_t i = 0; i < points.size(); ++i) {
    const EffectPoint& point = points[i];
    // Skips without closing the gap, since i also picks the effect's slot and the pivot.
    if (point.type == kPointUnused) continue;
    MatrixPush();
    if (point.type == kPointOnLeftWing) ApplyWing(actor, point, i, kPartLeftWing);
    if (point.type == kPointOnRightWing) ApplyWing(actor, point, i, kPartRightWing);
    effect.position = MatrixTransformPoint(point.position);
    MatrixPop();
    // One EffectParams serves the whole loop, so a pulsing point's strength must not stay for the
    // next one.
    effect.strength.reset();
    if (point.pulse == 1) effect.strength = actor.pulseValue;
    KeepEffect(actor.effectPairB[0][i], EffectsOf(point).towardsCamera, effect);
  }
  MatrixPop();
}

/// How directly the point shines at the camera, from 0 to 1.
float Facing(const EffectPoint& point, const Matrix& world, const Vec3& camera) {
  if (!point.facing) return 1;
  const Vec3 toCamera = Vec3Normalize(camera - world.TransformPoint(point.position));
  return Saturate(Dot(toCamera, Vec3Normalize(world.TransformVector(point.direction))) * kFacingGain);
}

// Works in the actor's own space: the stack starts from identity and the world matrix goes along
// in the effect. environment indexes PointEffects::around and must be 0 to 3.
void UpdateAround(Actor& actor, const ActorUpdateParams& params, std::span<const EffectPoint> points,
                  uint32_t environment) {
  const Vec3 camera = ViewGetMain().position;
  EffectParams effect{.matrix = params.worldMatrix, .flags = FlagsOf(actor, params)};
  for (size_t i = 0; i < points.size(); ++i) {
    const EffectPoint& point = points[i];
    if (point.type == kPointUnused) continue;
    MatrixPushIdentity();
    if (i < 2) ApplyWing(actor, point, i, kPartLeftWing + i);
    effect.position = MatrixTransformPoint(point.position);
    MatrixPop();
    effect.strength = Facing(point, params.worldMatrix, camera) * (point.pulse == 1 ? +actor.pulseValue : 1);
    // The kind depends on the class of environment, so when that differs from the last update's,
    // the old effect goes first.
    if (+actor.lastStateBits != static_cast<int32_t>(environment)) ObjectRelease(actor.effectPairB[1][i]);
    KeepEffect(actor.effectPairB[1][i], EffectsOf(point).around[environment], effect);
  }
}

// Swings pulseValue between 0 and 1. From 0.95 with a rate of 0.1 it comes to 1.05, is held at 1,
// and the rate turns to -0.1, so the next step gives 0.9.
void StepPulse(Actor& actor) {
  actor.pulseValue += actor.pulseRate;
  if (actor.pulseValue > 0 && actor.pulseValue < 1) return;
  actor.pulseValue = actor.pulseValue >= 1 ? 1 : 0;
  actor.pulseRate = -actor.pulseRate;
}

}  // namespace

// lastStateBits is stored after UpdateAround, which compares it with the new class for its points.
// The pulse steps last, so both groups show the same value in one update.
void ActorPointEffectsUpdate(Actor& actor, const ActorUpdateParams& params) {
  const std::span points = ListEntries(actor.paramBlock->effectPoints.get(), std::size(actor.effectPairB[0]));
  const uint32_t environment = Task55StateGetEntryBits(FlowGetMode(), GameStateGetStage());
  if ((actor.flags & kActorViewEffects) && environment == kDarkEnvironment) {
    UpdateTowardsCamera(actor, params, points);
  } else {
    ReleaseObjects(actor.effectPairB[0]);
  }
  UpdateAround(actor, params, points, environment);
  actor.lastStateBits = environment;
  StepPulse(actor);
}

}  // namespace title
