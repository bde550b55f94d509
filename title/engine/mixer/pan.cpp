/*
 * Turns directions into speaker levels. Both ways of doing so find the two neighbouring speakers
 * that a direction lies between and share the sound out with PanLaw, whose squares add up to 1.
 * PanToSpeakers goes by the angles at which four speakers stand, PanToCorners by four equal
 * quarters.
 */
#include "title/engine/mixer/pan.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "title/engine/core/guest.h"

namespace title {
namespace {

constexpr float kFullTurn = 360, kHalfTurn = 180;

// Where the speakers stand, in degrees.
const Constant<float> kSurroundLeftAngle{0x82002390, -120};
const Constant<float> kFrontLeftAngle{0x82002388, -30};
const Constant<float> kFrontRightAngle{0x82002380, 30};
const Constant<float> kSurroundRightAngle{0x8200237C, 120};

/// The same direction from 0 up to a full turn.
float Turned(float angle) {
  const float rest = std::fmod(angle, kFullTurn);
  // fmod keeps the sign of the angle, so -120 has to be lifted to 240. A tiny negative rest can
  // round to a full 360 here.
  return rest < 0 ? rest + kFullTurn : rest;
}

/// The levels of two speakers on opposite sides of a room of four, each of which has a quarter of all directions.
std::array<float, 4> PanToCorners(float angle) {
  constexpr std::array<uint32_t, 4> kClockwise{0, 1, 3, 2};  // front left, front right, surround right and left
  constexpr float kQuarter = kFullTurn / 4;
  const float fromFrontLeft = Turned(angle + kQuarter / 2);
  // The upper limit catches an angle that was rounded to a full turn: 360 / 90 would be side 4.
  const auto side = std::min<uint32_t>(static_cast<uint32_t>(fromFrontLeft / kQuarter), 3);
  const auto [first, second] = PanLaw((fromFrontLeft / kQuarter - side) * 2 - 1);
  std::array<float, 4> gains{};
  gains[kClockwise[side]] = first;
  gains[kClockwise[(side + 1) % 4]] = second;
  return gains;
}

}  // namespace

std::pair<float, float> PanLaw(float position) {
  // -1 to 1 becomes 0 to 90 degrees. The middle is 45, where both levels are about 0.707.
  const float angle = std::numbers::pi_v<float> / 4 * (std::clamp(position, -1.f, 1.f) + 1);
  return {std::cos(angle), std::sin(angle)};
}

std::array<float, kSpeakers> PanToSpeakers(float angle, float focus) {
  // The speakers have to be listed clockwise, since each pair of neighbours, the last and the
  // first included, bounds one gap.
  const struct {
    Speaker speaker;
    float angle;
  } ring[] = {{kSurroundLeft, kSurroundLeftAngle},
              {kFrontLeft, kFrontLeftAngle},
              {kFrontRight, kFrontRightAngle},
              {kSurroundRight, kSurroundRightAngle}};
  constexpr size_t kCount = std::size(ring);

  if (focus < 0) angle += kHalfTurn;
  focus = std::min(std::abs(focus), 1.f);
  std::array<float, kSpeakers> gains{};
  // The part that comes from all sides: at focus 0 each of the four has 0.5, and the squares add
  // up to 1.
  for (const auto& [speaker, place] : ring) gains[speaker] = (1 - focus) * std::sqrt(1.f / kCount);
  for (size_t i = 0; i < kCount; ++i) {
    const auto &from = ring[i], &to = ring[(i + 1) % kCount];
    const float gap = Turned(to.angle - from.angle), way = Turned(angle - from.angle);
    // An angle right at a speaker belongs to the gap that starts there. At 30 the way from front
    // left is 60, the whole gap, so front right takes it in the next round with level 1.
    if (way >= gap) continue;
    const auto [first, second] = PanLaw(2 * way / gap - 1);
    gains[from.speaker] += focus * first;
    gains[to.speaker] += focus * second;
    break;
  }
  return gains;
}

std::array<float, 4> PanGains4(float right, float front) {
  const float distance = std::min(std::hypot(right, front), 1.f);
  const float angle = distance > 0 ? std::atan2(right, front) * kHalfTurn / std::numbers::pi_v<float> : 0;
  // At distance 1 only the near pair plays, at 0 both pairs play equally. They share no speaker,
  // so the power stays 1.
  const auto [near, opposite] = PanLaw(-distance);
  const auto gains = PanToCorners(angle), behind = PanToCorners(angle + kHalfTurn);
  std::array<float, 4> blended;
  for (size_t i = 0; i < blended.size(); ++i) blended[i] = near * gains[i] + opposite * behind[i];
  return blended;
}

}  // namespace title
