// Hits on a target of the stage: a burst at each, then fire and smoke, the more of it the less is left of the target.
#include <algorithm>

#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_hits.h"

namespace title {
namespace {

constexpr float kBurnsBelow = 0.9f;
constexpr float kFewAbove[] = {0.75f, 0.5f, 0.25f, 0};  // levels above which 1, 2, 3 and 4 parts burn
constexpr float kFirstLevel = 0.75f, kLevelOfFire = 0.25f;
constexpr float kEffectSpeed = 0.5f;
constexpr float kWeakSmokeStrength = 0.5f;

/// Where the actor is hit, in its own space, and how whole it is.
struct Aim {
  Vec3 point;
  float level;
};

/// The newest of the points that wait to burn.
Aim TakePoint(Actor& actor, float level) {
  // With nothing waiting, the level from the update decides and the point is the origin.
  if (actor.pointCountB <= 0) return {{}, level};
  --actor.pointCountB;
  // Each fire already recorded lowers the level by 0.25: 0.75 with none, then 0.5, 0.25 and 0. So
  // a waiting point stays below kBurnsBelow, and more parts may burn as the fires add up.
  return {actor.pointsB[actor.pointCountB], std::clamp(kFirstLevel - kLevelOfFire * actor.pointCountA, 0.f, 1.f)};
}

Vec3 PlaceOf(const AimPart& part, const Aim& aim) { return part.aimFlags & kAimWhereHit ? aim.point : part.position; }

void ShowHit(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts, const Aim& aim) {
  const Vec3 toCamera = Vec3Normalize(ViewGetMain().position - params.aimPoint);
  const Vec3 direction = MatrixInverse(params.worldMatrix).TransformVector(toCamera) * kEffectSpeed;
  const int32_t bundle = ActorChooseHit(actor.paramBlock->attachChoices, params.attachVariant).attachId;
  const EffectBundleParams burning{aim.point, direction, params.worldMatrix, kBundleGrows};
  for (size_t i = 0; i < parts.size(); ++i) {
    if (parts[i].slotKind != kPartHit) continue;
    Ptr<DisplayObject>& object = actor.partObjects[i];
    if (!object && bundle != -1) {
      EffectBundleParams start = burning;
      start.position = PlaceOf(parts[i], aim);
      // Holds only until the parameters below, which lack this flag, are set.
      start.flags |= kBundleHolds;
      EffectBundleCreateInto(bundle, start, object);
    }
    ObjectSetParams(object, burning);
  }
}

void HoldHits(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts) {
  for (size_t i = 0; i < parts.size(); ++i) {
    if (parts[i].slotKind != kPartHit) continue;
    SetBundleFlags(actor.partObjects[i], kBundleHolds | kBundleGrows, params.worldMatrix);
  }
}

// Levels of 0.8, 0.75 and 0.1 give 1, 2 and 4, as a level must lie above the limit; 0 gives no
// limit.
size_t MostBurning(float level) {
  for (size_t i = 0; i < std::size(kFewAbove); ++i) {
    if (level > kFewAbove[i]) return i + 1;
  }
  return SIZE_MAX;
}

void BurnPart(Actor& actor, const ActorUpdateParams& params, const AimPart& part, const Aim& aim,
              Ptr<DisplayObject>& effect) {
  const bool isFire = part.slotKind == kPartFire;
  const float smoke = params.paramFlags & kActorWeakSmoke ? kWeakSmokeStrength : 1;
  // Fire grows with the damage: at level 0.2 and full opacity its strength is 0.8 * 0.5 = 0.4.
  // Smoke doesn't depend on the level.
  EffectParams burning{.strength = actor.opacity * (isFire ? (1 - aim.level) * kEffectSpeed : smoke),
                       .matrix = params.worldMatrix};
  // An effect that is there gets its new strength and matrix; a place is worked out only for a new
  // one.
  if (effect) {
    EffectApplyParams(effect, burning);
    return;
  }
  burning.position = PlaceOf(part, aim);
  burning.direction = isFire ? part.direction : Vec3Normalize(part.direction) * kEffectSpeed;
  effect = EffectCreate(isFire ? kEffectBurningTrail : kEffectWreckFire, kNoObjectList, burning);
  // Records new fires only, up to 12. TakePoint derives its next level from their count.
  if (effect && isFire && actor.pointCountA < kActorPointCount) actor.pointsA[actor.pointCountA++] = aim.point;
}

void Burn(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts, const Aim& aim) {
  // Fire and smoke are counted apart, so at a level of 0.6 up to two of each are kept burning, the
  // first ones in the list.
  size_t fires = 0, smokes = 0;
  for (size_t i = 0; i < parts.size(); ++i) {
    const int32_t kind = parts[i].slotKind;
    if (kind != kPartFire && kind != kPartSmoke) continue;
    size_t& count = kind == kPartFire ? fires : smokes;
    if (params.paramFlags & kActorStopsPartEffects) {
      EndEffect(actor.partObjects[i]);
    } else if (count < MostBurning(aim.level)) {
      BurnPart(actor, params, parts[i], aim, actor.partObjects[i]);
      ++count;
    }
  }
}

}  // namespace

// The index of a part is also that of its slot in partObjects, so there can be at most 12 parts. A
// hit comes before the waiting points, which are taken one at a time in updates without a hit.
void ActorAimUpdate(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts) {
  Aim aim;
  if (params.paramFlags & kActorHit) {
    aim = {MatrixInverse(params.worldMatrix).TransformPoint(params.aimPoint), params.aimLevel};
    ShowHit(actor, params, parts, aim);
  } else {
    aim = TakePoint(actor, params.aimLevel);
    HoldHits(actor, params, parts);
  }
  if (aim.level < kBurnsBelow) Burn(actor, params, parts, aim);
}

}  // namespace title
