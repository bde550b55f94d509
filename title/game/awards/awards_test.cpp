/*
 * Plays the sample title by key presses to check when awards are granted, when bonus options
 * apply, and how the awards menu leads to them. The tests read and replace the one options record
 * that the title itself uses, so each prepares the record it needs and the fixture empties it at
 * the end.
 */
#include "title/game/awards/awards.h"

#include <gmock/gmock.h>

#include "title/game/awards/awards_menu.h"
#include "title/game/awards/option_queries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/saves/profile.h"
#include "title/game/session/credits.h"

namespace title {
namespace {

constexpr SDL_Scancode kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT,
                       kRight = SDL_SCANCODE_RIGHT, kRestore = SDL_SCANCODE_W;

class Awards : public SampleTitle {
 protected:
  // Awards and options that one test has set mustn't reach the next.
  ~Awards() override { OptSetRecord({}); }

  static std::vector<int> Earned() {
    std::vector<int> awards;
    // The range goes one past both ends, so a grant to the numbers -1 or 35 would show up here.
    for (int award = -1; award <= 35; ++award) {
      if (AwardIsSet(award)) awards.push_back(award);
    }
    return awards;
  }
  static void EarnAll() {
    OptionsRecord record{};
    // The 32 bits of the first word and 3 of the second make awards 0 to 34, the last being
    // kEventsAward.
    record.awards[0] = ~0u;
    record.awards[1] = 7;
    OptSetRecord(record);
  }
  /// Waits for what the last key leads to.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    for (const SDL_Scancode key : keys) Press(key);
    // A save that the key leads to may not have begun at once, so some frames pass before the wait
    // for an idle profile.
    RunFrames(10);
    ASSERT_TRUE(RunUntil(ProfileSaveIdle));
    RunFrames(90);
  }
  /// For a player who has earned them all.
  void OpenMenu() {
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    EarnAll();
    Choose({kDown, kConfirm});
    ASSERT_TRUE(AwardsMenuScreenIsRunning());
  }
  static std::vector<int> Options() {
    const OptionsRecord& record = OptGetRecord();
    return {std::begin(record.options), std::end(record.options)};
  }
};

TEST_F(Awards, TheFirstGameOverBringsFiveCredits) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  EXPECT_EQ(CreditsShown(), 3);
  RunFrames(240);  // the notice of the first stage goes
  LoseLastAircraft();
  const Picture before = Look();
  ASSERT_TRUE(RunUntil([] { return AwardIsSet(kGamesAward); }));
  RunFrames(30);
  // Counts bright pixels where the notice appears. The picture from before the game over serves as
  // the base, since the scene has bright pixels too.
  const auto notice = [](const Picture& picture) { return picture.Count(1000, 30, 1260, 90, IsBright); };
  EXPECT_GT(notice(Look()), notice(before) + 400);
  EXPECT_EQ(Earned(), (std::vector<int>{kGamesAward, kStagesAward}));

  ASSERT_TRUE(PressUntil({kConfirm}, ModeScreenIsOpen));
  // Without keys this only waits.
  Choose({});
  EXPECT_TRUE(AwardIsUnseen());
  Choose({kDown, kConfirm});
  Choose({kConfirm});
  // Two steps to the right would be value 2, or 7 credits. Only the first award for games is
  // earned, so the row ends at value 1, which means 5.
  Choose({kRight, kRight, kConfirm});
  EXPECT_EQ(CreditsShown(), 5) << "not more than the award unlocks";
  Choose({kBack});
  EXPECT_FALSE(AwardIsUnseen());
  EXPECT_FALSE(AwardsMenuScreenIsRunning());
}

TEST_F(Awards, AreGrantedAtTheirCounts) {
  AwardCounterInc0();
  EXPECT_TRUE(Earned().empty()) << "nothing counts outside of games";
  ASSERT_TRUE(ReachStep(kStepPlay));
  // Reaching play earns an award by itself, so the record is emptied for the cases to start with
  // none.
  OptSetRecord({});
  // The cases build on each other: nine games over bring three awards, and the tenth brings the
  // fourth. Grants outside 0 to 34 must leave no trace.
  const struct {
    void (*happens)();
    int times;
    std::vector<int> earned;  ///< beside those before
  } cases[] = {
      {AwardCounterInc0, 9, {kGamesAward, kGamesAward + 1, kGamesAward + 2}},
      {AwardCounterInc0, 1, {kGamesAward + 3}},
      {AwardCounterInc4, 49, {}},
      {AwardCounterInc4, 1, {kAimedKillsAward}},
      {[] { AwardCounterAdd8(1); }, 3000, {}},
      {[] { AwardCounterAdd8(1000); }, 1, {kChainsAward}},
      {[] { AwardCheckScore(599'999); }, 1, {}},
      {[] { AwardCheckScore(2'500'000); }, 1, {kScoreAward + 3}},
      {[] { AwardCheckCount(8); }, 1, {kWaysAward, kWaysAward + 1}},
      {[] { AwardGrant(35), AwardGrant(-1), AwardGrant(kEventsAward); }, 1, {kEventsAward}},
  };
  std::vector<int> earned;
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    for (int i = 0; i < each.times; ++i) each.happens();
    earned.insert(earned.end(), each.earned.begin(), each.earned.end());
    EXPECT_THAT(Earned(), testing::UnorderedElementsAreArray(earned));
  }
}

TEST_F(Awards, OptionsHoldInNormalGames) {
  OptionsRecord record{};
  record.options[1] = record.options[13] = 1;
  OptSetRecord(record);
  RunFrame();
  // Outside of a normal game both options read as 0, so there are the usual 3 aircraft although
  // value 1 stands for 5.
  EXPECT_FALSE(OptIsByte13Eq1());
  EXPECT_EQ(OptGetByte1Mapped(), 3);
  ASSERT_TRUE(ReachStep(kStepPlay));
  OptSetRecord(record);
  EXPECT_TRUE(OptIsByte13Eq1());
  EXPECT_EQ(OptGetByte1Mapped(), 5);
}

TEST_F(Awards, LeadToTheirOptions) {
  OpenMenu();
  EXPECT_TRUE(AwardIsUnseen());
  Choose({kBack});
  EXPECT_TRUE(AwardsMenuScreenIsRunning()) << "the notice has to go first";
  Choose({kConfirm});
  Choose({kUp, kLeft, kConfirm});
  // The list opens at its last row, where Right sets 1. Up leads to row 12, whose last value is 2,
  // so the third Right changes nothing.
  Choose({kRight, kUp, kRight, kRight, kRight, kConfirm});
  EXPECT_EQ(Options(), (std::vector{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 1}));

  Choose({kConfirm});
  // The question starts at No, so confirming it at once keeps the options. The second time, Up
  // moves to Yes first.
  Choose({kRestore});
  Choose({kConfirm});
  Choose({kRestore});
  Choose({kUp, kConfirm});
  Choose({kConfirm});
  EXPECT_EQ(Options(), std::vector(14, 0));
  Choose({kBack});
  EXPECT_FALSE(AwardsMenuScreenIsRunning());
  EXPECT_FALSE(AwardIsUnseen());
}

}  // namespace
}  // namespace title
