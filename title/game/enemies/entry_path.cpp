// Where an entry is: on its path, or where it was placed.
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/stage_points.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

const Constant<float> kMirrored{0x820012DC, -1};
const Constant<float> kHoldDepth{0x8201A088, 1000};

/// A place in the stage, seen from how far the player has come.
Vec3 FromTravel(const Vec3& point) {
  // The height isn't changed, as travel counts in x and z alone.
  const Vec3 travel = StageTaskGetWork()->travel;
  return {point.x - travel.x, point.y, point.z - travel.z};
}

/// Where its path begins. Turns the frame of the path, too.
Vec3 PathOrigin(StageWorldEntry& entry) {
  Vec3 direction{};
  // With a fixed path the direction stays zero, so pitch and yaw are just the offsets.
  if (!(entry.flags & kEntryFixedPath)) VecToAngles(entry.pathBase, &direction);
  entry.pitch = direction.x + entry.pitchOffset;
  entry.yaw = direction.y + entry.yawOffset;

  Vec3 origin;
  if (entry.flags & kEntryStageRelative) {
    origin = FromTravel(entry.pathBase);
  } else {
    origin = GameStatePoseMatrix().TransformPoint(entry.pathBase);
    // The pose matrix would tilt the height as well, so the height is taken from pathStart.
    origin.y = entry.pathStart.y;
  }
  if (entry.flags & kEntryNoDrift) return origin;
  Vec3 drift = entry.placementFlags & kPlacementStands ? Vec3{} : StagePointGet(0);
  drift.x = drift.x * StageGetFloat804();
  // Adds up from call to call, so PathOrigin must run once a frame. An entry that stands adds
  // nothing but keeps the drift it has.
  entry.drift += drift;
  return origin + entry.drift;
}

void FollowPath(StageWorldEntry& entry) {
  const Vec3 before = entry.position;
  // While the entry is still appearing the path advances by 0, so it waits at its start.
  MotionAdvance(entry.motion, entry.appearTimer > 0 ? 0 : entry.motionRate * entry.timeStep);
  entry.motionTime = MotionGetTime(entry.motion);
  // Without a path the pose is zero, which puts the entry at the path's origin.
  auto [position, angles] = MotionEvaluate(entry.motion).value_or(MotionPose{});
  // Mirrors at the plane x = 0: sideways movement, yaw and roll change sign, while pitch stays.
  if (entry.placementFlags & kPlacementMirrored) {
    position.x = position.x * kMirrored;
    angles.y = angles.y * kMirrored;
    angles.z = angles.z * kMirrored;
  }
  entry.angles = angles;
  // Has to come before the matrix is made, because PathOrigin also sets the yaw and pitch used
  // there.
  entry.pathOrigin = PathOrigin(entry);

  MatrixPushIdentity();
  MatrixTranslate(entry.pathOrigin);
  MatrixRotateY(entry.yaw);
  MatrixRotateX(entry.pitch);
  entry.pathFrame = MatrixStore();
  MatrixPop();
  entry.position = entry.pathFrame.TransformPoint(position * entry.motionScale) + entry.push;
  if (!(entry.flags & kEntryStageRelative)) entry.position += entry.offset;
  entry.velocity = entry.position - before;
  if (entry.flags & kEntryStageRelative) entry.position.y += StageObjGetOffsetY();
}

}  // namespace

// False once a path that doesn't loop has ended. An entry off its path, or held on it, always
// gives true.
bool StageWorldEntryPlace(StageWorldEntry& entry) {
  if (entry.flags & kEntryMoves && !(entry.flags & kEntryPathHeld)) {
    // Without a path it stays where it is. But if the game has no paths at all it leaves: else no stage would end.
    const bool isThere = entry.motion.entry || MotionTableIsEmpty();
    const bool isOver = isThere && MotionIsAtEnd(entry.motion), loops = entry.flags & kEntryLoops;
    // Restarted before FollowPath, so that the entry goes on from the beginning in this same
    // frame.
    if (isOver && loops) MotionStart(entry.motion, entry.placement->motion);
    FollowPath(entry);
    return !isOver || loops;
  }
  // Recomputed from basePosition each time, so the entry moves past as the player travels. Flares
  // are left out and keep the position they have.
  if (entry.flags & kEntryStageRelative && entry.kind != kFlare) {
    entry.position = FromTravel(entry.basePosition) + Vec3{0, StageObjGetOffsetY(), 0};
    entry.pitch = entry.placement->pitch;
    entry.yaw = entry.placement->yaw;
  }
  return true;
}

bool StageEntryProjectAndTest(StageWorldEntry& entry) {
  const auto [point, scale] = ViewProjectPoint(entry.position);
  entry.projected = point;
  entry.projectedScale = scale;
  entry.playerDistance = VecDistance(StageTaskGetWork()->playerPosition, entry.position);
  // Tested after the projection is stored, because pursuers need these values too.
  if (entry.flags2 & kEntryNeverPasses || entry.placementFlags & kPlacementPursuer) return true;

  const bool moves = entry.flags & kEntryMoves;
  // A positive z is behind the view. An entry on a path that doesn't loop may still come back, so
  // it isn't dropped here unless its kind passes by.
  if (point.z > 0 && entry.flags & kEntryHasActor) {
    if (StageTableTestFlags(entry.kind, kKindPassesBy) || entry.flags & kEntryLoops || !moves) return false;
  }
  const bool standsInStage = moves && entry.motionRate == 0 && entry.flags & kEntryStageRelative;
  // An entry with a path but a rate of 0 would never reach the end, so depth decides: it stays at
  // 900 and fails at 1000.
  return !(standsInStage && !(entry.flags & kEntryStays) && point.z >= kHoldDepth);
}

}  // namespace title
