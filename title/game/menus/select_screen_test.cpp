#include "title/game/menus/select_screen.h"

#include "title/game/actors/actor_kinds.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/select_tables.h"
#include "title/game/player/player.h"

namespace title {
namespace {

class SelectScreen : public SampleTitle {
 protected:
  /// L and R look at the next aircraft, V changes its colors, A takes it, and B goes back.
  void PressKeys(const char* keys) {
    constexpr std::pair<char, SDL_Scancode> kKeys[] = {
        {'L', SDL_SCANCODE_LEFT}, {'R', SDL_SCANCODE_RIGHT}, {'V', SDL_SCANCODE_W}, {'A', kConfirm}, {'B', kBack}};
    for (; *keys; ++keys) {
      RunFrames(60);  // the panels move
      Press(std::ranges::find(kKeys, *keys, &std::pair<char, SDL_Scancode>::first)->second);
    }
  }
};

TEST_F(SelectScreen, ChoosesAnAircraftWithThePad) {
  selectEntries[0].aircraft = 7;
  struct Case {
    const char* keys;
    int32_t aircraft, variant;
  };
  for (const auto& [keys, aircraft, variant] : {Case{"A", 1, 0},
                                                {"LA", 1, 0},  // an aircraft that doesn't exist
                                                {"LRRRVA", 2, 1},
                                                {"VVVVVA", 1, 1},
                                                {"R", 2, 0}}) {  // the time runs out
    SCOPED_TRACE(keys);
    ASSERT_TRUE(ReachTitleScreen());
    ASSERT_TRUE(ReachStep(kStepSelect));
    PressKeys(keys);
    ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepStageLoad; }));
    EXPECT_EQ(PlayerGetAircraftChoice(), aircraft);
    EXPECT_EQ(PlayerGetVariantChoice(), variant);
    GameStateSetFlag21();
  }
}

TEST_F(SelectScreen, MovesOnByOneWithATap) {
  ASSERT_TRUE(ReachStep(kStepSelect));
  PressKeys("L");
  RunFrames(120);  // the panel comes to rest
  Hold(SDL_SCANCODE_RIGHT);
  RunFrames(5);
  Hold(SDL_SCANCODE_RIGHT, false);
  PressKeys("A");
  ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepStageLoad; }));
  EXPECT_EQ(PlayerGetAircraftChoice(), 1);
}

TEST_F(SelectScreen, GoesBackToTheTitle) {
  ASSERT_TRUE(ReachStep(kStepSelect));
  PressKeys("B");
  EXPECT_TRUE(GameStateTestFlag21());
  EXPECT_TRUE(ReachTitleScreen());
}

TEST_F(SelectScreen, ShowsTheAircraftInItsColors) {
  // The second colors of the middle aircraft are those of the first one.
  const Static<ActorVariantGrid> models;
  ActorKindEntry& middle = actorKinds[selectEntries[1].actorKind];
  std::ranges::fill(models->sets, middle.defaultLevelSet);
  std::fill_n(&models->sets[4], 4, actorKinds[selectEntries[0].actorKind].defaultLevelSet);
  middle.variantGrid = &*models;

  ASSERT_TRUE(ReachStep(kStepSelect));
  const auto whitePixels = [this] {
    RunFrames(100);
    return Look().Count(200, 200, 980, 540, IsBright);  // beside its name
  };
  const int firstColors = whitePixels();
  PressKeys("V");
  EXPECT_LT(whitePixels(), firstColors / 10);
  PressKeys("L");
  EXPECT_LT(whitePixels(), firstColors / 10);
}

}  // namespace
}  // namespace title
