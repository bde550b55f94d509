// How large an entry is, how it is turned, and what its actor is told.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/player_flight.h"
#include "title/game/actors/actor.h"
#include "title/game/actors/actor_kinds.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

// Multiplied into sizes that start from 1, so these are factors and not lengths.
const Constant<float> kHalfSize{0x820250B8, 0.5f}, kSecondPursuerSize{0x82001400, 3};
const Constant<float> kGroundSize{0x8201A0AC, 1.1f}, kBoatSize{0x82000F34, 2}, kShipSize{0x82001784, 4};
const Constant<float> kRadarTurn{0x8201A0B8, 0.523598776f};

// Interpolates linearly between the two points of the stage's table around the distance, taking
// the table to be sorted by distance. With points (100, 1) and (200, 3), a distance of 150 gives 1
// + 50 / 100 * 2 = 2. Without a table the factor is 1.
float GrowthAt(float distance) {
  const StageDistanceFactor* const factors = StageListGetEntry(0);
  if (!factors) return 1;
  const auto* const end = factors + kDistanceFactors;
  const auto* const next = std::find_if(factors, end, [=](const auto& point) { return point.distance >= distance; });
  const auto* const from = std::max(factors, next - 1);
  // Beyond the last point find_if returns end, so from is the last point and has no successor to
  // interpolate towards.
  if (from + 1 == end) return from->factor;
  const float span = from[1].distance - from->distance;
  // Two points at the same distance would otherwise divide by zero.
  if (!(span > 0)) return from->factor;
  return from->factor + (distance - from->distance) / span * (from[1].factor - from->factor);
}

// Kinds are resized in two stages alone. A balloon gun there gets 0.5 * 1.1 = 0.55.
float SizeOfKind(int32_t kind) {
  const int32_t stage = StageTaskGetWork()->stage;
  if (stage != kCanyonStage && stage != kPortStage) return 1;
  switch (kind) {
    case kBalloonGun:
      return kHalfSize * kGroundSize;
    case kWarship:
    case kMissileShip:
      return kGroundSize;
    case kRiverGun:
      return stage == kCanyonStage ? +kBoatSize : 1;
  }
  return 1;
}

/// 0 when it begins to appear, 1 when it has its size.
float Appeared(const StageWorldEntry& entry) {
  const int32_t time = entry.placement->appearTime;
  // With the stage byte set, growing by time is left to entries placed by the screen or the
  // player. SetFlags keeps those same entries from growing by distance.
  const bool grows = !GameStateGetStageByte() || entry.placementFlags & (kPlacedByScreen | kPlacedByPlayer);
  if (!grows || time <= 0 || !(entry.appearTimer > 0)) return 1;
  // An appearTime of 60 with 45 left gives 1 - 45 / 60 = 0.25. A timer longer than the time gives
  // 0 and not a negative size.
  return std::max(1 - entry.appearTimer / time, 0.f);
}

/// The gun of an actor that turns it.
bool HasGun(int32_t actorKind) {
  return actorKind == 10 || (actorKind >= 19 && actorKind <= 27) || actorKind == 29 || actorKind == 30;
}

}  // namespace

// Reads entry.projected, which StageEntryProjectAndTest sets, and leaves the matrix that
// StageWorldEntryActorUpdate hands to the actor.
void StageWorldEntryBuildMatrix(StageWorldEntry& entry) {
  float scale = 1;
  if (entry.flags & kEntryGrows && entry.projected.z < 0) {
    scale = GrowthAt(VecDistance(PlayerGetPosition(), entry.position));
  } else {
    scale = SizeOfKind(entry.kind);
  }
  if (entry.kind == kEscort) scale *= kShipSize;
  float seen = scale;
  // The detail level is picked before the appearing factor goes in, so an entry that has just
  // begun to grow is judged by its full size.
  entry.detailLevel = ActorKindScreenScale(entry.kindEntry->actorKind, entry.position, &seen, scale);
  scale = seen * Appeared(entry);
  // Kept without the pursuer's factor below, which goes into the matrix alone.
  entry.scale = scale;

  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, entry.position);
  MatrixApplyRotateY(matrix, entry.yaw);
  MatrixApplyRotateX(matrix, entry.pitch);
  // The entry's own angles are applied in the order Y, X, Z for a pursuer and Z, Y, X for the
  // others. Rotations don't commute, so the branches can't share their calls.
  if (entry.placementFlags & kPlacementPursuer) {
    MatrixApplyRotateY(matrix, entry.angles.y);
    MatrixApplyRotateX(matrix, entry.angles.x);
    MatrixApplyRotateZ(matrix, entry.angles.z);
    scale *= entry.pursuer.flags & kPursuerSecond ? kSecondPursuerSize : kHalfSize;
  } else {
    MatrixApplyRotateZ(matrix, entry.angles.z);
    MatrixApplyRotateY(matrix, entry.angles.y);
    MatrixApplyRotateX(matrix, entry.angles.x);
  }
  MatrixApplyScale(matrix, {scale, scale, scale});
  entry.matrix = matrix;
  entry.flags |= kEntryHasMatrix;
}

void StageWorldEntryActorUpdate(StageWorldEntry& entry) {
  if (!(entry.flags & kEntryHasActor)) return;
  constexpr int32_t kRadarActor = 25, kBarrierActor = 27, kBeamActor = 33;
  const int32_t kind = entry.kindEntry->actorKind;
  ActorUpdateParams params{.paramFlags = kActorShown,
                           .worldMatrix = entry.matrix,
                           .position = entry.position,
                           .angles = entry.angles,
                           .positionChange = entry.velocity,
                           .playerPosition = PlayerGetPosition(),
                           .attachVariant = entry.lastShotKind,
                           .aimPoint = entry.lastHitPoint,
                           .launchKind = entry.launchKind,
                           .launchIndex = entry.launchIndex,
                           .pathFrame = entry.pathFrame,
                           .basePoint = entry.pathOrigin};
  // A kind without durability would divide by zero, so its aimLevel keeps the default. 30 left of
  // 40 gives 0.75.
  if (entry.kindEntry->durability > 0) params.aimLevel = float(entry.remaining) / float(entry.kindEntry->durability);
  if (entry.flags & kEntryHit) params.paramFlags |= kActorHit;
  if (entry.flags & kEntryFired) params.paramFlags |= kActorLaunch;
  if (entry.pursuer.flags & kPursuerPlacedAgain) params.paramFlags |= kActorWeakSmoke;

  // Stored back into the entry, so the radar turns further with each call. HasGun includes kind
  // 25, which is how this yaw reaches the actor's parts.
  if (kind == kRadarActor) entry.aimYaw = AngleNormalize(entry.aimYaw + FrameScaleFloat(kRadarTurn));
  const float yaw = (entry.aimYaw + entry.aimYawOffset) * kDegreesPerRadian;
  const float pitch = (entry.aimPitch + entry.aimPitchOffset) * kDegreesPerRadian;
  // The first part turns by yaw alone, the second by pitch as well, and the slot with -1 ends the
  // list. The array has to outlive the ActorUpdate call, because params points to it.
  const ActorPartSlot gun[] = {
      {48, kPartRotatesY, 0, {}, {0, yaw, 0}}, {49, kPartRotatesX | kPartRotatesY, 0, {}, {pitch, yaw, 0}}, {-1}};
  if (HasGun(kind)) {
    params.poseList = gun;
    ActorSetFlags(entry.actor, kActorPosed);
  }

  // An armed barrier without a linkId has no partner and so asks for no beam. pairVector is
  // relative to the entry, hence the sum for the far end.
  if (entry.flags & kEntryArmed && kind == kBarrierActor && entry.linkId) {
    params.paramFlags |= kActorBeamOn;
    params.beamEnd = entry.position + entry.pairVector;
    if (entry.kind == kStrongBarrier) params.paramFlags |= kActorBeamStrong;
  }
  if (entry.flags & kEntryArmed && kind == kBeamActor) params.paramFlags |= kActorShowsExtras;
  ActorUpdate(entry.actor, params);
}

}  // namespace title
