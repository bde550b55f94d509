// How a hit throws the aircraft about: a motion over its flight, which goes on.
#include <array>
#include <cmath>
#include <numbers>

#include "title/engine/math/angle.h"
#include "title/engine/world/motion.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

constexpr float kHalfTurn = std::numbers::pi_v<float>;

/// Motions by the side that was hit: from the top on to the right.
constexpr std::array kMotions{220, 221, 222, 223, 224, 225, 226, 227};
constexpr int kBodyHitMotion = 228;

// The hit's direction is turned by the aircraft's bank, so the motion suits the side of the
// aircraft itself and not that of the world.
int MotionOf(const PlayerRecord& player) {
  if (player.lastHitKind == HitKind::Body) return kBodyHitMotion;
  constexpr float kSector = 2 * kHalfTurn / kMotions.size();
  const float side = AngleNormalize(player.hitDirection + player.attitude.z) + kHalfTurn;
  // Half a sector is added so that each motion covers the angles around its direction. Straight
  // from above, side is half a turn: 4 + 4 + 0.5 gives 8, and 8 % 8 is motion 220. A quarter turn
  // further is 10 % 8, motion 222.
  return kMotions[static_cast<size_t>(side / kSector + kMotions.size() / 2 + 0.5f) % kMotions.size()];
}

}  // namespace

void PlayerStaggerMotionStep(PlayerRecord& player) {
  // This comes before the start is looked at, so a hit on a falling aircraft plays nothing.
  if (player.mode == PlayerMode::Falls) player.staggerPhase = StaggerPhase::None;
  if (player.staggerPhase == StaggerPhase::Starts) {
    MotionStart(player.motionCursor, MotionOf(player));
    player.staggerPhase = StaggerPhase::Plays;
  }
  if (player.staggerPhase != StaggerPhase::Plays) return;

  MotionAdvance(player.motionCursor, 1);
  const MotionPose pose = MotionEvaluate(player.motionCursor).value_or(MotionPose{});
  // The motion's x and y are turned by the bank, so that its up is the aircraft's own.
  const float sine = std::sin(player.attitude.z), cosine = std::cos(player.attitude.z);
  Vec3 offset{pose.position.x * cosine - pose.position.y * sine, pose.position.x * sine + pose.position.y * cosine,
              pose.position.z};
  PlayerCollideMove(player, player.position, offset, nullptr, 1);
  player.drawPosition = player.position + offset;
  player.drawAttitude = player.attitude + pose.angles;
  // Asked only after the pose is drawn, so the last pose is still seen.
  if (MotionIsAtEnd(player.motionCursor)) player.staggerPhase = StaggerPhase::None;
}

}  // namespace title
