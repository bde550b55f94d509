// What an actor fires leaves a flash at its muzzle.
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/lighting/light_pool.h"
#include "title/game/actors/actor_bodies.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// The speed of the smoke that a mine leaves, along the muzzle's forward direction.
constexpr float kLaunchSpeed = 5;
constexpr int kLaunchLight = 1;

constexpr float kFlashTime = 3;  // frames
constexpr Vec3 kFlashDirection{0, 0.1f, -1};

void Launch(Actor& actor, const ActorUpdateParams& params, const ActorLaunchPoint& point) {
  actor.flashTimer = kFlashTime;
  std::optional<Matrix> mount;
  // Kinds that launch from a mount use that part's matrix. Where there is none, the muzzle falls
  // back to the actor's own matrix.
  if (ActorKindGetTraits(actor.kind).launchesFromMount) {
    mount = ActorPartMatrix(actor, params.worldMatrix, params.poseList, kPartMount);
  }
  const Matrix muzzle = mount.value_or(params.worldMatrix);

  const uint32_t shot = Task22GetKindWord52(params.launchKind);
  // A shot with both bits set counts as a bullet, so it gets a flash and no smoke.
  if (shot & kShotIsBullet) {
    ObjectCreateTypedC(muzzle, point.position, point.flashSize);
  } else if (shot & kShotIsMine) {
    // Forwards is -z here, so the third column is turned round.
    const Vec3 forwards = -muzzle.Column(2);
    SpawnCreate(kBurstOnWater, muzzle.TransformPoint(point.position), forwards * kLaunchSpeed, 1);
  }
  // The light goes by the body's matrix, even if the flash sits on the mount.
  if (actor.flags & kActorForPlayer) LtetWalk(kLaunchLight, params.worldMatrix.TransformPoint(point.position));
}

void UpdateFlash(Actor& actor, const ActorUpdateParams& params, const ActorLaunchPoint& point) {
  if (!(actor.flashTimer > 0)) return EndEffect(actor.kindObject);
  // The update that creates the effect isn't counted. A timer of 3 shows the flash in that update
  // and in three more, and the next one ends it.
  if (actor.kindObject) actor.flashTimer -= 1;
  KeepEffect(actor.kindObject, kEffectMuzzleFire,
             {.position = point.position, .direction = kFlashDirection, .matrix = params.worldMatrix});
}

}  // namespace

void ActorLaunchUpdate(Actor& actor, const ActorUpdateParams& params) {
  const LaunchDesc* launch = actor.kindEntry->launch;
  if (!launch) return;
  const bool hasFlash = (actor.flags & kActorForPlayer) != 0;  // and a single muzzle
  const std::span points = ListEntries(launch->points.get(), hasFlash ? 1 : SIZE_MAX);
  if (points.empty()) return;
  // As an unsigned number a negative index becomes huge, so the one comparison below rejects it as
  // well.
  const auto index = static_cast<uint32_t>(+params.launchIndex);
  if ((params.paramFlags & kActorLaunch) && index < points.size()) Launch(actor, params, points[index]);
  // This runs without a launch too, to count the timer down. It follows Launch so that a new flash
  // shows in the same update.
  if (hasFlash) UpdateFlash(actor, params, points.front());
}

}  // namespace title
