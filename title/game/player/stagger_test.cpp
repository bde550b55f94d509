/*
 * Checks which motion a hit starts and how long it plays. A motion file is built in memory in
 * which each motion has its own height, and it is loaded the way the title loads its own. Each
 * case then steps a player until the motion ends, and the distance between the drawn and the real
 * position tells which motion was chosen.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "sample/writers/file_writer.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

constexpr float kQuarter = std::numbers::pi_v<float> / 2;
// The table is reached by motion number, so it needs 229 entries for the last motion, 228.
constexpr int kFirstMotion = 220, kMotions = 229, kFrames = 3;

/// Motion 220 + n lies n metres up, for three frames.
std::string MakeMotions() {
  constexpr int kChannels = 6;
  // The vectors get their full size at once, because the entries and channels below keep pointers
  // into them.
  Vector<CurveKey> keys(kMotions);
  Vector<KeyframeCurve> channels(kMotions * kChannels);
  Vector<MotionEntry> entries(kMotions);
  Vector<Ptr<MotionEntry>> list(kMotions + 1);
  for (int i = 0; i < kMotions; ++i) {
    // Motion 222 gets height 2 and motion 228 gets height 8. Those before 220 get negative
    // heights, which no case uses.
    keys[i] = {1, static_cast<float>(i - kFirstMotion), 0, 0};
    // Only channel 1, the height, has a key. The other five stay empty.
    channels[i * kChannels + 1] = {1, &keys[i]};
    entries[i] = {.lastFrame = kFrames, .frameCount = kFrames, .channels = &channels[i * kChannels]};
    list[i] = &entries[i];
  }
  sample::FileWriter file;
  file.Add(list);
  file.Add(entries);
  file.Add(channels);
  file.Add(keys);
  return file.Finish();
}

TEST(Stagger, AHitThrowsTheAircraftAboutByTheSideThatItComesFrom) {
  const GameFiles files;
  files.Write("data/motions.bin", MakeMotions());
  // The request only starts the load, so the loader is ticked until the table is there.
  MotionTableRequestDefault();
  while (MotionTableIsLoading()) FileLoaderTick();

  const struct {
    const char* what;
    float direction, bank;
    HitKind kind;
    // The expected height, which is also the motion's number less 220.
    float motion;
  } cases[] = {
      {"from above", 0, 0, HitKind::Shot, 0},
      {"from the right", kQuarter, 0, HitKind::Shot, 2},
      {"from below", 2 * kQuarter, 0, HitKind::Shot, 4},
      {"from below, by another number", -2 * kQuarter, 0, HitKind::Shot, 4},
      {"from the left", -kQuarter, 0, HitKind::Shot, 6},
      {"from above on the right wing, which is up", 0, kQuarter, HitKind::Shot, 2},
      {"by something that flies there", kQuarter, 0, HitKind::Body, 8},
  };
  for (const auto& [what, direction, bank, kind, motion] : cases) {
    PlayerRecord player{.mode = PlayerMode::Flies, .lastHitKind = kind, .staggerPhase = StaggerPhase::Starts};
    player.position = {10, 20, 30};
    player.attitude.z = bank;
    player.hitDirection = direction;
    for (int frame = 0; frame < kFrames; ++frame) {
      // Checked before each step: the motion must not end before its third frame.
      EXPECT_NE(player.staggerPhase, StaggerPhase::None) << what;
      PlayerStaggerMotionStep(player);
    }
    const Vec3 offset = player.drawPosition - player.position;
    EXPECT_NEAR(Length(offset), motion, 1e-3) << what;
    // Without an offset there is no direction to measure.
    if (motion > 0) {
      // A height n turned by bank b lies at (-n sin b, n cos b), from which this gets b back.
      EXPECT_NEAR(-std::atan2(+offset.x, +offset.y), bank, 1e-3) << what << ": the aircraft's own up";
    }
    EXPECT_EQ(player.staggerPhase, StaggerPhase::None) << what;
    EXPECT_EQ(player.position, (Vec3{10, 20, 30})) << "it flies on";
  }

  PlayerRecord falling{.mode = PlayerMode::Falls, .staggerPhase = StaggerPhase::Starts};
  PlayerStaggerMotionStep(falling);
  EXPECT_EQ(falling.staggerPhase, StaggerPhase::None);
  // The step returned before drawing, so the drawn position is as it was made.
  EXPECT_EQ(falling.drawPosition, Vec3{});
  MotionTableRelease();
}

}  // namespace
}  // namespace title
