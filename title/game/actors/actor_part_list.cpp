// Hits on a player's aircraft: bursts that last while it is hit or touches something, and fires that go out.
#include <algorithm>

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_points.h"
#include "title/game/actors/actor_hits.h"

namespace title {
namespace {

constexpr int32_t kHoldUpdates = 5;

constexpr float kEffectStrength = 0.5f;
constexpr float kFireTime = 60, kSmokeTime = 90;  // frames
constexpr float kFadeStep = 0.02f;
constexpr int kBurningPoint = 4;  // of the stage

/// One entry of the list, and what the actor keeps for it.
struct PartUpdate {
  Actor& actor;
  const ActorUpdateParams& params;
  const AimPart& part;
  // This and the two below refer to the actor's own arrays. The PartUpdate itself lasts for one
  // call, so whatever has to outlive an update is kept there.
  Ptr<DisplayObject>& object;
  s32& holdCount;
  f32& fadeLevel;

  void Run();

 private:
  bool Has(uint32_t flag) const { return (params.paramFlags & flag) != 0; }
  const AttachChoice& Hit() const { return ActorChooseHit(nullptr, params.attachVariant); }

  void HoldBundle();
  void RefreshBundle(int32_t bundle, const Vec3& position, const Vec3& direction);
  void ShowHit();
  void ShowTouch();
  void KeepBurning(EffectKind kind, const EffectParams& effect, f32& timer, float time);
  void FadeOut();
};

void PartUpdate::Run() {
  switch (part.slotKind) {
    case kPartHit:
      return Has(kActorHit) ? ShowHit() : HoldBundle();
    case kPartTouchedBody:
    case kPartTouchedLeftWing:
    case kPartTouchedRightWing:
      if (!Has(kActorTouched)) return HoldBundle();
      // While something is touched, only the part that was touched is refreshed. The other touch
      // parts are left as they are, and their counts don't run down.
      if (part.slotKind == params.activePartType) ShowTouch();
      return;
    case kPartTimedFire: {
      EffectParams fire{.position = part.position, .direction = part.direction, .matrix = params.worldMatrix};
      // The fire gets a strength of its own only in updates with a hit.
      if (Has(kActorHit)) fire.strength = kEffectStrength;
      return KeepBurning(kEffectBurningTrail, fire, actor.partTimerA, kFireTime);
    }
    case kPartTimedSmoke:
      return KeepBurning(kEffectWreckFire,
                         {.position = part.position,
                          .direction = Vec3Normalize(part.direction) * kEffectStrength,
                          .matrix = params.worldMatrix,
                          .pair = Vec2{kEffectStrength, kEffectStrength}},
                         actor.partTimerB, kSmokeTime);
    case kPartSmoke:
    case kPartFire:
      // At a level of 0 or below, the effect and its fade stand still.
      if (params.aimLevel > 0) FadeOut();
      return;
  }
}

/// Keeps the burst on for some updates after the last hit.
void PartUpdate::HoldBundle() {
  // Read before the count goes down, so a count of 5 keeps the burst on for five updates without a
  // hit, and the sixth sets kBundleHolds.
  const bool isOn = holdCount > 0;
  if (!object) return;
  if (isOn) --holdCount;
  SetBundleFlags(object, isOn ? 0u : kBundleHolds, params.worldMatrix);
}

void PartUpdate::RefreshBundle(int32_t bundle, const Vec3& position, const Vec3& direction) {
  holdCount = kHoldUpdates;
  // A burst that is there already only gets the new matrix. It keeps the position and direction it
  // was created with.
  if (object) return SetBundleFlags(object, 0, params.worldMatrix);
  // An id of -1 stands for no bundle.
  if (bundle == -1) return;
  EffectBundleCreateInto(
      bundle, {.position = position, .direction = direction, .matrix = params.worldMatrix, .flags = kBundleHolds},
      object);
}

void PartUpdate::ShowHit() {
  const Vec3 fromShot = Vec3Normalize(params.position - params.aimPoint);
  // The inverse brings the direction into the actor's frame, since the bundle is given the world
  // matrix as well. Without it the actor's rotation would count twice.
  const Vec3 direction = MatrixInverse(params.worldMatrix).TransformVector(fromShot) * kEffectStrength;
  RefreshBundle(Hit().attachId, part.position, direction);
  if (Hit().emitFlag) SpawnCreate(kBurstOfHit, params.position, {0, 0, 0});
}

void PartUpdate::ShowTouch() {
  // Starting from the identity gives the touched place in the actor's frame, after the wing's
  // swing. The world matrix comes in with the bundle. The pop below has to match this push.
  MatrixPushIdentity();
  const SpinPivot* pivots = actor.paramBlock->spinPivots;
  if (pivots && part.slotKind == kPartTouchedLeftWing) {
    ActorApplyWing(actor, pivots[0], kPartLeftWing, kWingForwards);
  } else if (pivots && part.slotKind == kPartTouchedRightWing) {
    ActorApplyWing(actor, pivots[1], kPartRightWing, {1, -1, -1});
  }
  const Vec3 position = MatrixTransformPoint(part.position);
  MatrixPop();
  RefreshBundle(kBundleScrape, position, {0, 0, 1});
}

/// Starts with a hit on the body, and burns for some time after the last one. All parts of a kind share a timer.
void PartUpdate::KeepBurning(EffectKind kind, const EffectParams& effect, f32& timer, float time) {
  const bool isHit = Has(kActorHit);
  // A hit that isn't a burning one on the body neither starts a fire nor touches one that burns:
  // its place and its timer stay as they are.
  if (isHit && !(Hit().emitFlag && Has(kActorBodyHit))) return;
  if (object) {
    EffectApplyParams(object, effect);
    // The timer also runs during hits, and each burning part takes its own step from the shared
    // one. With two fires and a time scale of 1, 60 is used up in 30 updates.
    timer -= TimeScaleGet();
    // A spent timer doesn't end the fire while hits go on. The first update without one does.
    if (!isHit && !(timer > 0)) EndEffect(object);
  } else if (isHit) {
    object = EffectCreate(kind, kNoObjectList, effect);
    timer = time;
  }
}

void PartUpdate::FadeOut() {
  if (!object) {
    // Without an effect the level is set to full, so that the next one starts its fade from 1.
    fadeLevel = 1;
  } else if (fadeLevel > 0) {
    // From 1 in steps of 0.02 the fade takes about 50 updates. The object is released in the
    // update after it reaches 0.
    fadeLevel = std::max(fadeLevel - kFadeStep, 0.f);
    EffectSetFloat(object, fadeLevel);
    EffectSetDrift(object, StagePointGet(kBurningPoint));
  } else {
    ObjectRelease(object);
  }
}

}  // namespace

void ActorPartListUpdate(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts) {
  for (size_t i = 0; i < parts.size(); ++i) {
    // Part i uses entry i of each of the actor's arrays, so the list must not be longer than they
    // are, and its order has to stay the same between updates.
    PartUpdate{actor, params, parts[i], actor.partObjects[i], actor.partHoldCounts[i], actor.partValues[i]}.Run();
  }
}

}  // namespace title
