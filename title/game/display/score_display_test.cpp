/*
 * Compares cut-outs of what the scores task draws while the sample title is in play. Each test
 * changes one value through the game's own functions, lets 30 frames pass so that the animations
 * settle, and looks at the part of the picture where that value stands.
 */
#include "title/game/display/score_display.h"

#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

class ScoreDisplay : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
  }
  /// Once all has appeared and gone as it should.
  Picture LookAtScores() {
    RunFrames(30);
    return LookAtTask(TaskFindById(TaskId::Scores));
  }
};

TEST_F(ScoreDisplay, CountsTheChainOfHits) {
  // The digits are 32 wide, so tens and ones can be cut out apart from each other.
  constexpr int kTop = 140, kBottom = 190, kLeft = 1060, kTensEnd = 1100, kOnes = 1120, kRight = 1160;
  const auto tens = [](const Picture& picture) { return picture.Cut(kLeft, kTop, kTensEnd, kBottom); };
  const auto ones = [](const Picture& picture) { return picture.Cut(kOnes, kTop, kRight, kBottom); };
  const auto hitUntil = [this](uint32_t length) {
    while (PlayerGetSubRecord(-1).chain < length) ScoreAddTally(-1, false);
    return LookAtScores();
  };
  // The pictures are taken from left to right and the chain only grows meanwhile, so the lengths
  // must be in rising order.
  const Picture none = LookAtScores(), twelve = hitUntil(12), thirteen = hitUntil(13), thirtyThree = hitUntil(33);
  EXPECT_EQ(none.Count(kLeft, kTop, kRight, kBottom, IsBright), 0);
  EXPECT_GT(twelve.Count(kLeft, kTop, kTensEnd, kBottom, IsBright), 100);
  EXPECT_GT(twelve.Count(kOnes, kTop, kRight, kBottom, IsBright), 100);
  EXPECT_TRUE(tens(twelve) == tens(thirteen));
  EXPECT_TRUE(ones(twelve) != ones(thirteen));
  EXPECT_TRUE(tens(thirteen) != tens(thirtyThree));
  EXPECT_TRUE(ones(thirteen) == ones(thirtyThree));
  ScoreChainEnd();
  const auto plate = [](const Picture& picture) { return picture.Cut(960, 130, 1260, 260); };
  EXPECT_TRUE(plate(LookAtScores()) == plate(none)) << "an empty plate stays";
}

TEST_F(ScoreDisplay, ShowsPointsInTens) {
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  Hold(SDL_SCANCODE_A);  // a slow flight earns no points
  RunFrames(60);
  const auto look = [this] { return LookAtScores().Cut(60, 30, 260, 90); };
  // Brings the total to exactly 1230, whatever was earned on the way. Adding 9 gives 1239, still
  // shown as 1230, and one more gives 1240.
  ScoreAddPoints(-1, 1230 - PlayerGetSubRecord(-1).total);
  const auto before = look();
  ScoreAddPoints(-1, 9);
  EXPECT_TRUE(look() == before);
  ScoreAddPoints(-1, 1);
  EXPECT_TRUE(look() != before);
}

TEST_F(ScoreDisplay, ShowsTheIconsThatThePlayerHas) {
  // The row both grows and shrinks here, so icons that leave are covered too.
  for (const int count : {0, 2, 3, 1}) {
    GameStateSetLevel(count);
    const Picture picture = LookAtScores();
    int shown = 0;
    // Six strips of 40 pixels from x 990 to 1230, each counted as one icon when anything bright is
    // in it.
    for (int x = 990; x < 1230; x += 40) shown += picture.Count(x, 70, x + 40, 110, IsBright) > 0;
    EXPECT_EQ(shown, count);
  }
}

}  // namespace
}  // namespace title
