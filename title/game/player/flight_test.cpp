/*
 * Flies the aircraft through whole game frames, with a simulated controller or a recording, and
 * checks its course, speed, attitude and rolls. Most tests take the fixture's player, steer, run
 * some frames and look at the player's record. The recorded flights instead gather a place after
 * each update pass and compare whole courses, so they depend on the same start and on the
 * recording being loaded before the game begins.
 */
#include "title/game/player/flight_test_util.h"

#include <gmock/gmock.h>

#include <numbers>
#include <random>

#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/input/recorded_input.h"
#include "title/engine/math/math.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Compared exactly, without a tolerance: a replay must give the same numbers to the last bit.
struct Place {
  Vec3 travelled, position, attitude, eye;
  bool operator==(const Place&) const = default;
};

class RecordedFlightTest : public FlightTest {
 protected:
  static constexpr int kFrames = 1200;

  /// Turns, climbs and dives, rolls to both sides, and all speeds.
  static std::string MakeRecording() {
    std::string bytes;
    // Maps -1, 0 and 1 to 0, 32,767 and 65,534.
    const auto axis = [](double value) { return static_cast<uint16_t>(std::lround(32'767 * (1 + value))); };
    for (int frame = 0; frame < kFrames; ++frame) {
      const int turn = frame % 200;
      double x = std::sin(frame * 0.03);
      // Each 200 frames begin with a throw of the stick, six frames to one side and six to the
      // other, which starts a roll. The side changes each time: left first at frame 0, right first
      // at frame 200.
      if (turn < 12) x = (turn < 6 ? 1 : -1) * (frame / 200 % 2 ? 1 : -1);
      const uint16_t record[] = {0, 0, axis(x), axis(std::cos(frame * 0.011)), axis(-std::sin(frame * 0.007)), 0};
      bytes.append(reinterpret_cast<const char*>(record), sizeof record);
    }
    return bytes;
  }

  /// The place after each update pass.
  std::vector<Place> Fly(const std::function<double(int frame)>& frameTime) {
    // Static because the callback below is a plain function pointer and can't capture anything.
    // The caller gets a copy, which the next flight doesn't clear.
    static std::vector<Place> course;
    InputFileRequest(1);
    while (!InputFileIsReady()) FileLoaderTick();
    PlayersStartGame();
    TakeOff();
    // Playback is let go only after the take-off, so that the recording's first frame meets the
    // same state in each flight.
    InputPlaybackSetHold(false);
    course.clear();
    TaskSetCallbacks(
        TaskCreateById(TaskId::Scores, 0, TaskClass::Pause), {.update = +[](void*) {
          course.push_back({PlayerGetTravel(), PlayerGetPosition(), PlayerGetAttitude(), ViewCurrent().anchor});
        }});
    // Counts passes, not frames, since a late frame runs several of them. The last frame may
    // therefore add too many places, which the resize below cuts off.
    for (int frame = 0; course.size() < kFrames; ++frame) {
      display_.Work(frameTime(frame));
      FramePresentPaced(1);
      FrameMeasure();
      TaskRunFrame();
    }
    InputFileRequest(-1);
    course.resize(kFrames);
    return course;
  }

  const GameFiles files_;
};

TEST_F(RecordedFlightTest, ARecordingFliesTheSameCourseHoweverLateFramesAre) {
  files_.Write("data/input0001.bin", MakeRecording());
  FrameTimingInit();
  const std::vector<Place> course = Fly([](int) { return 0; });
  // More than 3000 ahead in 1200 passes, or 2.5 in each on average.
  EXPECT_LT(course.back().travelled.z, -5 * kFrames / 2);
  EXPECT_TRUE(std::ranges::any_of(course, [](const Place& place) { return std::abs(place.attitude.z) > 5; }))
      << "rolls";
  // The same timing comes first: if this fails, something is left over from the flight before, and
  // lateness isn't to blame.
  EXPECT_EQ(Fly([](int) { return 0; }), course);
  EXPECT_EQ(Fly([](int frame) { return frame % 7 * 12'000; }), course) << "with up to five passes in a frame";
}

using Flight = FlightTest;

TEST_F(Flight, StaysInItsHeightsAndFliesSmoothlyWhateverTheStickDoes) {
  std::mt19937 random(1);
  std::uniform_int_distribution<int> direction(-1, 1);
  const FlightParams& flight = player_.flight;
  Vec3 last = player_.move;
  float sharpest = 0;
  int rolls = 0;
  for (int i = 0; i < 1500; ++i) {
    // In the first half of each 200 turns the stick stays up, which presses the aircraft against
    // the ceiling; random climbs and dives alone would seldom keep it there.
    Steer(static_cast<float>(direction(random)), i % 200 < 100 ? 1 : static_cast<float>(direction(random)));
    for (int frame = 0; frame < 1 + i % 9; ++frame) {
      RunFrames(1);
      ASSERT_GE(player_.position.y, flight.floor - flight.limitBand);
      // A roll's circle may lift it further above the band, but not take it lower: the flight step
      // cuts the move off at the band's lower edge.
      ASSERT_LE(player_.position.y, flight.ceiling + flight.limitBand + flight.rollAmplitude);
      const bool rolls = player_.rollState != RollState::None;
      // Rolls are left out, as their circle changes the move sharply by design.
      if (!rolls) sharpest = std::max(sharpest, Length(player_.move - last));
      last = player_.move;
    }
    // Counts the turns of the stick that end during a roll, so a long roll may count more than
    // once.
    rolls += player_.rollState == RollState::Rolls;
  }
  EXPECT_GT(rolls, 10);
  EXPECT_LT(sharpest, 1.f) << "metres a frame, from one frame to the next";
}

TEST_F(Flight, StopsAtHeightsWithoutASoftEdge) {
  // Without a band the climb must stop exactly at the limit, so the heights are compared for
  // equality. The third direction shows that the aircraft also gets away from the floor.
  player_.flight.limitBand = 0;
  for (const float direction : {1.f, -1.f, 1.f}) {
    Steer(0, direction);
    RunFrames(300);
    EXPECT_EQ(player_.position.y, direction > 0 ? player_.flight.ceiling : player_.flight.floor);
  }
}

TEST_F(Flight, FollowsTheStickQuicklyAndComesToRest) {
  const float cruise = player_.flight.cruiseSpeed;
  EXPECT_EQ(player_.move, (Vec3{0, 0, -cruise}));
  Steer(1);
  RunFrames(15);
  EXPECT_GT(player_.move.x, 0.6f * cruise);
  RunFrames(60);
  // Sideways speed is forward speed times the bank control, so a stick held fully aside ends at
  // the cruise speed.
  EXPECT_NEAR(player_.move.x, cruise, 0.01f);
  EXPECT_LT(player_.attitude.z, -0.5f) << "banks to the right";
  EXPECT_LT(player_.attitude.y, 0) << "and turns there";
  Steer(0);
  RunFrames(60);
  EXPECT_NEAR(player_.move.x, 0, 0.02f);

  const float height = player_.position.y;
  Steer(0, 1);
  RunFrames(30);
  EXPECT_GT(player_.position.y, height + 15);
  EXPECT_GT(player_.attitude.x, 0.3f) << "the nose is up";
}

TEST_F(Flight, ComesToRestAtOnceWithAQuickResponse) {
  // The stages must change before the take-off, which sets up the flight again. A response of 1
  // reaches the stick's place in one frame; the factors for a resting stick and for the following
  // controls would carry it past, so they are capped at 1.
  for (AreaParams& area : areaTable) area.lateralResponse = area.verticalResponse = 1;
  TakeOff();
  Steer(1, 1);
  RunFrames(30);
  Steer(0);
  RunFrames(10);
  EXPECT_NEAR(player_.move.x, 0, 0.01f);
  EXPECT_NEAR(player_.move.y, 0, 0.01f);
}

TEST_F(Flight, TheSpecialModeSlowsTheAircraftsTurns) {
  float turned[2];
  for (const bool isSpecial : {false, true}) {
    TakeOff();
    if (isSpecial) {
      player_.gauge = 1;
      Hold(SDL_CONTROLLER_BUTTON_X);
    }
    Steer(1);
    RunFrames(20);
    EXPECT_EQ(PlayerIsSpecialMode(), isSpecial);
    // The flag serves as the index: 0 is the normal flight, 1 the special mode.
    turned[isSpecial] = player_.travelled.x;
    Steer(0);
  }
  EXPECT_LT(turned[1], 0.8f * turned[0]);
}

TEST_F(Flight, TheThrottleSetsTheSpeed) {
  const FlightParams& flight = player_.flight;
  for (const auto& [axis, speed] : {std::pair{SDL_CONTROLLER_AXIS_TRIGGERRIGHT, &flight.fastSpeed},
                                    {SDL_CONTROLLER_AXIS_TRIGGERLEFT, &flight.slowSpeed}}) {
    controller_.Move(axis, 32767);
    RunFrames(120);
    EXPECT_NEAR(player_.move.z, -*speed, 0.01f);
    // The throttle must arrive at exactly 1 or -1, not just come near it.
    EXPECT_EQ(std::abs(player_.throttle), 1) << "to its end";
    // The lowest axis value lets the trigger go, and the speed returns to cruising.
    controller_.Move(axis, -32768);
    RunFrames(120);
    EXPECT_NEAR(player_.move.z, -flight.cruiseSpeed, 0.01f);
  }
}

TEST_F(Flight, IsNoneWhileTheEndingPlays) {
  EXPECT_LT(GameStateGetAnchor().z, 0);
  stageRecord.hasEnded = true;
  RunFrames(1);
  EXPECT_EQ(GameStateGetAnchor(), Vec3{}) << "nothing drifts by";
}

TEST_F(Flight, GoesOverToTheNextStage) {
  // Fields that aren't named here become 0.
  const AreaParams& next = areaTable[1] = {.cruiseSpeed = 540, .floor = 100, .ceiling = 300, .climbGain = 1};
  FlightParams& flight = player_.flight;
  const float cruise = flight.cruiseSpeed, middle = flight.reference;
  GameStateSetStageSecondary(1);
  stageRecord.isChangingStage = stageRecord.hasEndSequence = true;
  stageRecord.result = ResultStep::Begins;
  stageRecord.change = 0.25f;
  PlayerAreaParamsUpdate(player_);
  // A quarter of the way to 540 kilometres an hour, which are 150 metres a second.
  EXPECT_FLOAT_EQ(flight.cruiseSpeed, cruise + (150 / 60.f - cruise) / 4);
  EXPECT_EQ(flight.ceiling, sample::kOpenSea.ceiling) << "the heights stay";
  EXPECT_FLOAT_EQ(PlayerGetHeightShift(), (200 - middle) / 4);

  for (const float part : {0.25f, -1.f, 2.f}) {
    // The update overwrites both heights with those of the next stage, so each round sets them
    // again.
    flight.floor = 10;
    flight.ceiling = 50;
    player_.position.y = 10 + 40 * part;
    stageRecord.hasAdvanced = true;
    PlayerAreaParamsUpdate(player_);
    EXPECT_EQ(flight.ceiling, next.ceiling);
    // A quarter of the way up, 20 between 10 and 50 becomes 150 between 100 and 300. From outside,
    // -30 goes to the floor at 100 and 90 to the ceiling at 300.
    EXPECT_EQ(player_.position.y, 100 + 200 * Saturate(part)) << "he keeps his place between them";
  }
}

TEST_F(Flight, EachAircraftFliesInAWayOfItsOwn) {
  struct Character {
    float response, topSpeed, climb, shield;
  } seen[3];
  for (int i = 0; i < 3; ++i) {
    TakeOff(i);
    Steer(1, 1);
    RunFrames(10);
    // After ten frames the sideways speed is still growing, so it shows how quickly the aircraft
    // responds. The climb is read 40 frames later, when it has had time to settle.
    seen[i] = {player_.move.x, player_.flight.fastSpeed, 0, static_cast<float>(player_.shield)};
    RunFrames(40);
    seen[i].climb = player_.move.y;
    Steer(0);
  }
  // Nimble, balanced, and fast and heavy.
  for (int i = 0; i < 2; ++i) {
    EXPECT_GT(seen[i].response, 1.2f * seen[i + 1].response);
    EXPECT_GT(seen[i].climb, seen[i + 1].climb);
    EXPECT_LT(seen[i].topSpeed, 0.9f * seen[i + 1].topSpeed);
    EXPECT_LT(seen[i].shield, seen[i + 1].shield);
  }
}

TEST_F(Flight, RollsWhenTheStickIsThrownFromSideToSide) {
  const int32_t longestGap = player_.flight.gestureMaxGap;
  const struct {
    const char* what;
    float first, second;
    int hold, gap;
    bool rolls;
  } cases[] = {
      {"from the right to the left", 1, -1, 10, 0, true},
      {"from the left to the right", -1, 1, 10, 0, true},
      {"after a long turn", -1, 1, 200, 3, true},
      {"too short a push", 1, -1, 2, 0, false},
      {"too long a pause", 1, -1, 10, longestGap + 1, false},
      {"twice to the same side", 1, 1, 10, 3, false},
      {"not far enough", 0.6f, -0.6f, 10, 0, false},
  };
  for (const auto& [what, first, second, hold, gap, rolls] : cases) {
    Steer(first);
    RunFrames(hold);
    Steer(0);
    RunFrames(gap);
    Steer(second);
    RunFrames(5);
    Steer(0);
    EXPECT_EQ(player_.rollState == RollState::Rolls, rolls) << what;
    const float x = player_.travelled.x;
    float turn = 0;
    int frames = 0;
    for (; player_.rollState != RollState::None; ++frames) {
      // Taken before the frame runs, so it keeps the last angle of the roll after the state has
      // gone back to none.
      turn = player_.rollAngle;
      RunFrames(1);
      ASSERT_LT(frames, 100) << what;
    }
    if (rolls) {
      // A full circle, whose sign is that of the first push: positive from right to left.
      EXPECT_NEAR(turn, first * 2 * std::numbers::pi, 0.01) << what;
      EXPECT_NEAR(player_.travelled.x, x, 40) << "ends near its line of flight";
    }
    // A rest with the stick in the middle, so that this case's last push doesn't become part of
    // the next gesture.
    RunFrames(60);
  }
}

}  // namespace
}  // namespace title
