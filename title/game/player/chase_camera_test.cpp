/*
 * Flies the aircraft frame by frame and checks the camera by what the view was given, not by its
 * own record. One long random flight sets limits on jumps, turns and the aircraft's place in the
 * picture; shorter ones look at turns, rolls, shakes, the lowest height and presets. The last test
 * calls the same functions without a camera.
 */
#include "title/game/player/chase_camera.h"

#include <random>

#include "title/engine/world/view.h"
#include "title/game/player/flight_test_util.h"

namespace title {
namespace {

class ChaseCameraTest : public FlightTest {
 protected:
  static Vec3 Eye() { return ViewCurrent().anchor; }
  static float Roll() { return ViewCurrent().extent; }
  /// What is straight ahead.
  static Vec3 Ahead() { return Vec3Normalize(ViewCurrent().aim - Eye()); }
  /// Where the aircraft is on the screen, in parts of half its height.
  Vec2 AircraftOnScreen() const {
    const Vec3 forward = Ahead(), right = Vec3Normalize(Cross(forward, {0, 1, 0})), up = Cross(right, forward);
    const Vec3 way = player_.position - Eye();
    // Divides by half the picture's height at the aircraft's depth, so 1 is the upper edge: 5 up
    // at a depth of 20, with a tangent of 0.5, gives 0.5. The turn takes the camera's roll out.
    const float scale = 1 / (Dot(way, forward) * std::tan(ViewGetFovY() / 2)), turn = -Roll();
    const float x = Dot(way, right) * scale, y = Dot(way, up) * scale;
    return {x * std::cos(turn) - y * std::sin(turn), x * std::sin(turn) + y * std::cos(turn)};
  }
};

TEST_F(ChaseCameraTest, KeepsTheAircraftInSightWithoutAJump) {
  std::mt19937 random(2);
  std::uniform_int_distribution<int> direction(-1, 1);
  Vec3 eye = Eye(), step{}, ahead = Ahead();
  float sharpest = 0, fastestTurn = 0, fastestRoll = 0, roll = Roll();
  int rolls = 0;
  for (int i = 0; i < 400; ++i) {
    Steer(static_cast<float>(direction(random)), i % 200 < 100 ? -1 : static_cast<float>(direction(random)));
    for (int frame = 0; frame < 4 + i % 20; ++frame) {
      RunFrames(1);
      const Vec3 nextStep = Eye() - eye;
      // Compares two steps, not two places, so steady flight counts as nothing however fast: steps
      // of 2 and 2.3 along one line give 0.3.
      sharpest = std::max(sharpest, Length(nextStep - step));
      fastestTurn = std::max(fastestTurn, Length(Ahead() - ahead));
      // A whole turn counts as none, as when the link's roll drops back to zero: from 6.2 to 0 is
      // a change of about 0.08.
      fastestRoll = std::max(fastestRoll, std::abs(std::remainder(Roll() - roll, 6.2831853f)));
      eye = Eye();
      step = nextStep;
      ahead = Ahead();
      roll = Roll();
      ASSERT_GT(eye.y, player_.flight.floor - player_.flight.limitBand - 0.01f) << "above the sea";
      const Vec2 place = AircraftOnScreen();
      ASSERT_LT(std::abs(place.x), 1.3f);
      ASSERT_LT(std::abs(place.y), 0.8f);
    }
    rolls += player_.rollState == RollState::Rolls;
  }
  // Makes sure that the limits below were measured with rolls in the flight.
  EXPECT_GT(rolls, 5);
  EXPECT_LT(sharpest, 1.f) << "metres a frame, from one frame to the next";
  EXPECT_LT(fastestTurn, 0.03f);
  EXPECT_LT(fastestRoll, 0.25f);
}

TEST_F(ChaseCameraTest, StaysBehindALittleInTurns) {
  for (const float side : {1.f, -1.f}) {
    Steer(side / 2);
    RunFrames(120);
    // The sign of the side makes the lag positive both ways, so one pair of limits serves left and
    // right.
    const float behind = side * (player_.position.x - Eye().x);
    EXPECT_GT(behind, 2);
    EXPECT_LT(behind, 5);
  }
}

TEST_F(ChaseCameraTest, TurnsOverWithARoll) {
  const Vec3 offset = Eye() - player_.position;
  Throw(1);
  ASSERT_EQ(player_.rollState, RollState::Rolls);
  bool isUpsideDown = false;
  for (int frame = 0; frame < 100; ++frame) {
    RunFrames(1);
    // Within about 26 degrees of upside down, at some frame of the roll.
    isUpsideDown |= std::cos(Roll()) < -0.9f;
  }
  EXPECT_TRUE(isUpsideDown);
  EXPECT_EQ(player_.rollState, RollState::None);
  EXPECT_FALSE(ParamTaskIsRollLinked());
  RunFrames(200);
  EXPECT_LT(Length(Eye() - player_.position - offset), 0.1f) << "back in its place";
  EXPECT_NEAR(Roll(), 0, 0.02f);
}

TEST_F(ChaseCameraTest, ShakesForAMoment) {
  const Vec3 rest = Eye();
  const float fov = ViewGetFovY();
  for (const CameraShake kind : {CameraShake::Random, CameraShake::Up, CameraShake::Down, CameraShake::Left,
                                 CameraShake::Right, CameraShake::Pulse}) {
    ParamTaskStartShake(kind);
    float farthest = 0, widest = 0;
    for (int frame = 0; frame < 10; ++frame) {
      RunFrames(1);
      farthest = std::max(farthest, Length(Eye() - rest));
      widest = std::max(widest, std::abs(ViewGetFovY() - fov));
    }
    // Comparing two truths checks both ways: the pulse must leave the eye nearly still, and each
    // other kind must move it.
    EXPECT_EQ(farthest > 0.5f, kind != CameraShake::Pulse) << static_cast<int>(kind);
    EXPECT_EQ(widest > 0.02f, kind == CameraShake::Pulse) << static_cast<int>(kind);
    RunFrames(90);
    EXPECT_LT(Length(Eye() - rest), 0.01f) << static_cast<int>(kind);
    EXPECT_EQ(ViewGetFovY(), fov) << static_cast<int>(kind);
  }
}

TEST_F(ChaseCameraTest, NoShakeTakesItIntoTheSea) {
  Steer(0, -1);
  RunFrames(300);
  for (const float side : {1.f, -1.f}) {
    Throw(side);
    for (int frame = 0; frame < 100; ++frame) {
      // Starting it anew before each frame keeps the shake from fading, also while the roll takes
      // the eye low.
      ParamTaskStartShake(CameraShake::Up);
      RunFrames(1);
      ASSERT_GE(Eye().y, player_.flight.floor - player_.flight.limitBand);
    }
  }
}

TEST_F(ChaseCameraTest, GoesFromOnePresetToAnother) {
  const auto distance = [&](int32_t a, int32_t b, float t) {
    ParamTaskBlend(a, b, t);
    ParamTaskRequestSnap();
    RunFrames(1);
    return Length(Eye() - player_.position);
  };
  const float wide = sample::kWideCamera.eyeDistance, near = sample::kNearCamera.eyeDistance;
  EXPECT_NEAR(distance(1, 1, 1), near, 1e-3);
  EXPECT_NEAR(distance(0, 1, 0.25f), wide + (near - wide) / 4, 0.01);
  // 5 counts as preset 1 and -3 as preset 0, so a blend of 1 arrives at the wide one.
  EXPECT_NEAR(distance(5, -3, 1), wide, 1e-3) << "any number is one of two presets";

  ParamTaskBlend(1, 1, 1);
  const float before = Length(Eye() - player_.position);
  RunFrames(1);
  // Without a snap, one frame must cover less than half of the way to the near distance.
  EXPECT_GT(Length(Eye() - player_.position), (before + near) / 2) << "it eases there";
}

using NoCameraTest = PlayerTest;

TEST_F(NoCameraTest, NothingHappens) {
  ParamTaskBlend(1, 1, 1);
  ParamTaskRequestSnap();
  ParamTaskStartShake(CameraShake::Up);
  EXPECT_FALSE(ParamTaskIsRollLinked());
}

}  // namespace
}  // namespace title
