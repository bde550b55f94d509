// How the stick flies the aircraft. Its controls follow the stick a little late; they make it turn, and move aside and
// upwards at once, while its course stays the same.
#include <algorithm>
#include <cmath>

#include "title/engine/math/angle.h"
#include "title/engine/math/approach.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/game/player/partner.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/profile.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

/// With the stick in the middle for a while, the aircraft holds its course more firmly.
constexpr float kIdleInput = 0.05f, kIdleFrames = 20, kIdleResponse = 1.3f;
constexpr float kSlowResponse = 0.75f, kQuickResponse = 1.35f;  ///< as the player likes it

// What follows the controls in its turn.
constexpr float kSecondResponse = 1.6f, kBankResponse = 1.9f;

// Parts of a roll. In the middle of it the stick doesn't lift the aircraft.
constexpr float kRollBegins = 0.2f, kRollEnds = 0.8f;
constexpr float kRollPushEnds = 0.45f, kRollSteeringEnds = 0.9f;
constexpr float kRollPush = -0.35f;  ///< along with the circle

/// What stays of the way beyond the height limits in each frame.
constexpr float kPullBack = 0.94f, kPullBackOfStick = 0.04f;
constexpr float kAtLimit = 0.02f;

constexpr float kCollisionPush = 0.12f;
constexpr float kGuidePush = 0.7f;  ///< back to the stage's path, against the stick
constexpr float kHeadingPart = 0.8f;

/// How much the stick lifts the aircraft: 1 when it doesn't roll.
float RollPhase(const PlayerRecord& player) {
  const float progress = player.rollProgress;
  if (player.rollState != RollState::Rolls) return 1;
  if (progress < kRollBegins) return 1 - progress / kRollBegins;
  return progress > kRollEnds ? (progress - kRollEnds) / (1 - kRollEnds) : 0;
}

float TargetSpeed(const PlayerRecord& player) {
  const FlightParams& flight = player.flight;
  const float throttle = player.throttle, cruise = flight.cruiseSpeed;
  if (throttle < 0) return cruise - throttle * (flight.slowSpeed - cruise);
  return cruise + throttle * (player.boostScale * flight.fastSpeed - cruise);
}

struct Response {
  float lateral, vertical;
};
Response ResponseOf(const PlayerRecord& player, float timeScale) {
  float factor = timeScale;
  if (FlowGetMode() == kFlowPlay) {
    const uint32_t sensitivity = ProfileGetPlayerBlock(0).sensitivity;
    factor *= sensitivity == 0 ? kSlowResponse : sensitivity == 2 ? kQuickResponse : 1;
  }
  const float lateral = factor * player.flight.lateralResponse;
  const bool isIdle = player.idleTime >= kIdleFrames;
  return {isIdle ? std::min(kIdleResponse * lateral, 1.f) : lateral, factor * player.flight.verticalResponse};
}

void MoveControls(PlayerRecord& player, const FlightInput& input, const Response& response, float phase) {
  if (player.flags & kPlayerHandsOff) {
    player.latControl = player.yawControl = player.bankControl = ClampControl(input.lateral);
    player.vertControl = player.pitchControl = ClampControl(input.vertical);
    return;
  }
  if (player.rollState != RollState::Rolls || player.rollProgress >= kRollSteeringEnds) {
    Approach(player.latControl, input.lateral, response.lateral);
    Approach(player.vertControl, input.vertical, response.vertical);
    player.latControlSaved = player.latControl;
  } else {
    if (player.rollProgress < kRollPushEnds) {
      Approach(player.latControl, player.rollRadius < 0 ? -kRollPush : kRollPush, response.lateral);
    } else {
      Approach(player.latControl, player.latControlSaved, std::min(response.lateral * kQuickResponse, 1.f));
    }
    Approach(player.vertControl, 0, (1 - phase) * response.vertical);
  }
  player.latControl = ClampControl(player.latControl);
  player.vertControl = ClampControl(player.vertControl);
  Approach(player.yawControl, player.latControl, Saturate(response.lateral * kSecondResponse));
  Approach(player.bankControl, player.latControl, Saturate(response.lateral * kBankResponse));
  Approach(player.pitchControl, player.vertControl, Saturate(response.vertical * kSecondResponse));
}

/// Less and less upwards or downwards outside the height band, and nothing at its soft edge.
float LimitClimb(const PlayerRecord& player, float climb) {
  const FlightParams& flight = player.flight;
  const float height = player.position.y;
  const bool rises = climb > 0 && height + climb > flight.ceiling;
  if (!rises && !(climb < 0 && height + climb < flight.floor)) return climb;
  const float side = rises ? 1 : -1;
  const float outside = side * (height - (rises ? flight.ceiling : flight.floor));
  const float band = std::abs(flight.limitBand * player.pitchControl);
  if (outside >= band) return 0;
  climb *= 1 - outside / band;
  return rises ? std::min(climb, band - outside) : climb;
}

/// The height after a climb, drawn back to the height band.
float NextHeight(const PlayerRecord& player, float climb) {
  const FlightParams& flight = player.flight;
  const float height = player.position.y;
  float next = height + climb;
  const float limit = std::max(std::min(next, +flight.ceiling), +flight.floor);
  const float outside = (next - limit) * (kPullBack + std::abs(player.pitchControl) * kPullBackOfStick);
  next = std::abs(outside) <= kAtLimit ? limit : limit + outside;
  const bool isNear = next > flight.floor - flight.limitBand && next < flight.ceiling + flight.limitBand;
  if (!isNear && !(player.flags & kPlayerCollided)) return next;
  return std::clamp(next, height - flight.maxVerticalStep, height + flight.maxVerticalStep);
}

/// Turns him away from what he has touched.
void TurnAside(PlayerRecord& player, float side) {
  Approach(player.yawControl, side, kCollisionPush);
  Approach(player.bankControl, side, kCollisionPush);
  player.controlAngles.y = -player.flight.yawGain * player.yawControl;
  player.controlAngles.z = -player.flight.bankGain * player.bankControl;
}

/// Keeps his move out of what he would touch.
void KeepClear(PlayerRecord& player, Vec3& move, float timeScale) {
  Vec3 guide{};
  const bool isGuided = StageObjPlayerPass(player.travelled, kAnyPath, &guide) >= 0;
  const Vec3 wanted = move;
  if (!PlayerCollideMove(player, player.position, move, isGuided ? &guide : nullptr, timeScale)) return;
  const float side = move.x < 0 ? -1 : 1;
  if (isGuided) {
    // He turns to the path and slides along the wall until then. A leap to its side would shake him, again and again
    // while the stick takes him back.
    move = wanted;
    PlayerCollideMove(player, player.position, move, nullptr, timeScale);
    Approach(player.latControl, side, kGuidePush);
  }
  TurnAside(player, side);
}

Vec3 AttitudeOf(const PlayerRecord& player, bool isRolling) {
  const float pitch = player.limitPitchScale * player.controlAngles.x, heading = player.controlAngles.y * kHeadingPart;
  Vec3 attitude{pitch, heading, player.controlAngles.z + player.rollAngle};
  if (isRolling) {
    Matrix turn = Matrix::Identity(), roll = turn;
    MatrixApplyRotateY(turn, heading);
    MatrixApplyRotateX(turn, pitch);
    MatrixApplyRotateZ(roll, player.rollAngle);
    VecToAngles(roll.TransformVector(-turn.Column(2)), &attitude);
  }
  return attitude;
}

}  // namespace

void PlayerFlyUnderControl(PlayerRecord& player) {
  const FlightParams& flight = player.flight;
  PlayerRollGestureStep(player);
  const FlightInput input =
      PlayerProcessInput(player, {player.controlLateral, player.controlVertical, player.controlThird});
  player.idleTime = std::abs(input.lateral) < kIdleInput ? std::min(player.idleTime + 1, kIdleFrames) : 0;

  const bool isSpecial = player.flags & kPlayerSpecialMode;
  const float timeScale = isSpecial ? +flight.specialScale : 1;
  const float phase = RollPhase(player);
  player.targetSpeed = TargetSpeed(player);
  MoveControls(player, input, ResponseOf(player, timeScale), phase);
  player.controlAngles = {flight.pitchGain * player.pitchControl, -flight.yawGain * player.yawControl,
                          -flight.bankGain * player.bankControl};

  const float speed = player.targetSpeed;
  const float drift = player.flags & kPlayerHandsOff ? +player.lateralDrift : 0;
  const float climb = timeScale * std::sin(player.controlAngles.x) * speed * flight.climbGain;
  const Vec3 velocity{timeScale * speed * player.bankControl + drift, LimitClimb(player, climb),
                      -speed * (isSpecial ? +flight.specialSpeedScale : 1)};
  Vec3 move = player.impulse + velocity + player.rollDelta;
  move.y = NextHeight(player, move.y) - player.position.y;
  player.impulse = {};
  if (FlowTask31AllHave(kPartnerCanPlay)) PlayerSeparateFromPartner(player, move, PartnerGetFlight().anchor);

  KeepClear(player, move, timeScale);
  // Neither a roll nor a push takes it into the sea.
  const float lowest = flight.floor - flight.limitBand;
  move.y = std::max(+move.y, std::min(lowest - player.position.y, 0.f));

  player.position.y += move.y;
  player.moveDelta = move - player.move;
  player.move = move;

  const float height = player.position.y;
  const float outside = std::max(height - flight.ceiling, flight.floor - height) / flight.limitBand;
  player.limitPitchScale = 1 - flight.limitPitchDamping * Saturate(outside);
  player.attitude = AttitudeOf(player, phase != 1);
  player.drawPosition = player.position;
  player.drawAttitude = player.attitude;
  player.drawMove = player.move;
}

}  // namespace title
