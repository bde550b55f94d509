// Steers along the stage's path while the game has the controls.
#include <algorithm>
#include <cmath>

#include "title/engine/math/math.h"
#include "title/game/player/player_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr float kAlmost = 2;       ///< on the path
constexpr float kStopFrames = 25;  ///< that the aircraft takes to end a sideways move
constexpr float kStiffFrames = 60;
constexpr float kStiffness = 5;  ///< at least, in parts of the aircraft's response
constexpr float kGrowth = 0.05f, kSlowGrowth = 0.01f;
constexpr float kLargestStep = 0.05f;

constexpr float kClimbFrames = 30;  ///< in which the aircraft comes to the path's height
constexpr float kFullClimb = 0.01f;
constexpr float kLeastClimb = 0.1f;

constexpr float kDecay = 0.1f;

/// How far away something is, compared to the way that the aircraft still makes towards it: 0 to 1.
float Distance(float distance, float way) { return std::abs(way) > std::abs(distance) ? std::abs(distance / way) : 1; }

/// A point of the path, so many frames ahead: x from the aircraft, and y above the stage.
struct PathPoint {
  int32_t path = kNoPath;
  float x = 0, y = 0;

  static constexpr int32_t kNoPath = -1;
};
PathPoint FindPath(const PlayerRecord& player, int32_t path, float frames) {
  Vec3 point{};
  const int32_t found = StageObjPlayerPass(player.travelled + Vec3{0, 0, frames * player.move.z}, path, &point);
  return {found, point.x - player.position.x, point.y};
}

/// Where the path leads next.
struct Course {
  float x = 0, y = 0;
  float slope = 0;  ///< how far it goes to the side in a frame
};

Course KeepToPath(PlayerRecord& player) {
  player.lateralDrift = 0;
  PathPoint next = FindPath(player, player.areaWord, 1);
  if (next.path < 0) {
    next = FindPath(player, kAnyPath, 1);
    player.areaFloatA = player.areaFloatB = 0;
  }
  player.areaWord = next.path;
  if (next.path < 0) return {};
  const PathPoint further = FindPath(player, next.path, 2);
  if (further.path < 0) return {next.x, next.y};
  return {next.x, further.y, further.x - next.x};
}

float SteerSideways(PlayerRecord& player, const Course& course) {
  if (player.areaFloatA == 0) player.latControl = player.bankControl;
  const float speed = player.targetSpeed;
  const float here = FindPath(player, player.areaWord, 0).x;
  const float aside = course.x - here;

  // Towards the path, and along with it the sooner the aircraft gets there.
  const float way = kStopFrames * (player.move.x - course.slope);
  const float wanted =
      ClampControl(std::lerp(ClampControl(aside / speed), ClampControl(course.x / speed), Distance(course.x, way)));

  const float least = player.flight.lateralResponse * kStiffness;
  const float strength = Saturate(std::lerp(1.f, least, Distance(course.x, player.move.x * kStiffFrames)));
  if (player.areaFloatA < strength) {
    player.areaFloatA += (strength - player.areaFloatA) * (GameStateTestFlag30() ? kSlowGrowth : kGrowth);
  }

  const float far = std::abs(aside);
  if (speed < std::abs(course.x) && std::abs(here) < kAlmost && speed < far) {
    player.lateralDrift = std::copysign(far - speed, aside);
  }
  const float last = player.latControl;
  return std::lerp(last, ClampControl(std::clamp(wanted, last - kLargestStep, last + kLargestStep)),
                   +player.areaFloatA);
}

float SteerUpwards(PlayerRecord& player, const Course& course) {
  const FlightParams& flight = player.flight;
  const float climb = player.targetSpeed * flight.climbGain;
  const float height = course.y - player.travelled.y;
  float strength = flight.verticalResponse;
  float wanted;
  if (std::abs(height) <= std::abs(climb * kClimbFrames) && std::abs(climb) >= kLeastClimb) {
    const float sine = ClampControl(height / (kClimbFrames * climb));
    if (std::abs(climb) > std::abs(height)) strength = std::lerp(1.f, strength, std::abs(sine));
    wanted = std::asin(sine) / flight.pitchGain;
  } else {
    const float part = std::copysign(height, height * flight.pitchGain) * kFullClimb;
    wanted = player.vertControl + (part * std::abs(part) - player.vertControl) / flight.verticalResponse;
  }
  player.areaFloatB = std::max(+player.areaFloatB, strength);
  return std::lerp(+player.vertControl, ClampControl(wanted), +player.areaFloatB);
}

}  // namespace

FlightInput PlayerProcessInput(PlayerRecord& player, const FlightInput& input) {
  const bool keepsToPath = player.flags & kPlayerHandsOff, steers = player.flags & kPlayerAutoFlight;
  const Course course = keepsToPath ? KeepToPath(player) : Course{};
  if (steers && keepsToPath && player.areaWord >= 0) {
    const float lateral = SteerSideways(player, course);
    return {lateral, SteerUpwards(player, course), input.throttle};
  }
  player.areaFloatA = player.areaFloatB = player.lateralDrift = 0;
  if (!steers) return input;
  return {player.latControl * (1 - kDecay), player.vertControl * (1 - kDecay), 0};
}

}  // namespace title
