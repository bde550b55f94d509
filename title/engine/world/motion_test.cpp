/*
 * Builds a small motion file in memory, damages it to try the conversion, and then plays it
 * through the real table from the first request to the last release.
 */
#include "title/engine/world/motion.h"

#include <gtest/gtest.h>

#include <numbers>

#include "sample/writers/file_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

/// Two motions: the first goes to (10, 20, 30) in 20 frames and turns by 90 degrees; the second has no keys.
std::string MakeMotions() {
  CurveKey keys[4][2] = {};
  for (int i = 0; i < 4; ++i) {
    // Slopes equal to the rise over a curve time of 1 make each channel a straight line, so
    // halfway is half the end value.
    const float end = i < 3 ? 10.f * float(i + 1) : 90;
    keys[i][0] = {0, 0, end, end};
    keys[i][1] = {1, end, end, end};
  }
  // An empty channel gives 0: here the turns about x and z.
  KeyframeCurve moving[6] = {{2, keys[0]}, {2, keys[1]}, {2, keys[2]}, {}, {2, keys[3]}, {}}, still[6] = {};
  MotionEntry entries[2] = {
      {.firstFrame = 5, .lastFrame = 20, .frameCount = 20, .end = {10, 20, 30}, .channels = moving},
      {.lastFrame = 1, .frameCount = 1, .channels = still}};
  // The null ends the list, so there are two motions.
  const Ptr<MotionEntry> list[] = {&entries[0], &entries[1], nullptr};

  sample::FileWriter file;
  file.Add(list);
  file.Add(entries);
  file.Add(moving);
  file.Add(still);
  file.Add(&keys[0][0], 8);
  return file.Finish();
}

TEST(Motion, SurvivesDamagedFiles) {
  std::span<const Ptr<MotionEntry>> entries;
  const auto convert = [&entries](LoadedFile& file) {
    entries = ConvertMotions(file);
    return file.Intact();
  };
  ExpectSurvivesDamage(MakeMotions(), convert, [&entries](void*) {
    for (const MotionEntry* entry : entries) {
      // Set by hand, since MotionStart reads the loaded table only. The rate is 1 / 20.
      MotionCursor cursor{entry, 0, 0.05f};
      MotionSetTime(cursor, 7);
      MotionEvaluate(cursor);
    }
  });
}

TEST(Motion, PlaysFromFirstToLastFrame) {
  MotionCursor cursor;
  EXPECT_FALSE(MotionStart(cursor, 0)) << "before the table is loaded";
  EXPECT_FALSE(MotionAdvance(cursor, 1));
  EXPECT_FALSE(MotionEvaluate(cursor));

  const GameFiles files;
  files.Write("data/motions.bin", MakeMotions());
  MotionTableRequestDefault();
  while (MotionTableIsLoading()) FileLoaderTick();

  ASSERT_TRUE(MotionStart(cursor, 0));
  EXPECT_FALSE(MotionStart(cursor, 2));
  EXPECT_FALSE(MotionStart(cursor, -1));
  EXPECT_EQ(MotionGetTime(cursor), 0);
  EXPECT_TRUE(MotionAdvance(cursor, 10));
  // Frame 10 of 20 is curve time 0.5: half of (10, 20, 30), and 45 of 90 degrees.
  const std::optional<MotionPose> pose = MotionEvaluate(cursor);
  ASSERT_TRUE(pose);
  EXPECT_EQ(pose->position, (Vec3{5, 10, 15}));
  EXPECT_NEAR(pose->angles.y, std::numbers::pi / 4, 1e-6);
  EXPECT_EQ(MotionGetVectorsAB(cursor)->end, (Vec3{10, 20, 30}));

  MotionAdvance(cursor, -100);
  // 10 - 100 lies before the first frame, 5, and is clamped to it.
  EXPECT_EQ(MotionGetTime(cursor), 5);
  EXPECT_FALSE(MotionIsAtEnd(cursor));
  MotionSetTime(cursor, 100);
  EXPECT_EQ(MotionGetTime(cursor), MotionGetEnd(cursor));
  EXPECT_TRUE(MotionIsAtEnd(cursor));

  // A second user: the first release leaves the table, the second empties it.
  MotionTableRequestDefault();
  MotionTableRelease();
  EXPECT_TRUE(MotionStart(cursor, 1)) << "another user is left";
  MotionTableRelease();
  EXPECT_FALSE(MotionStart(cursor, 1));
}

}  // namespace
}  // namespace title
