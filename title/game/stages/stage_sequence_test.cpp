/*
 * Checks where a won stage leads, that an ending runs to its close, and which music a stage gets.
 * The tests build a StageRecord by hand and call the steps on it directly, so no stage has to be
 * played. Those for the next stage also fill stageTable and set the route, which decide the result
 * together with the events won.
 */
#include "title/game/stages/stage_sequence.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "title/engine/sound/sound_test_util.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_sound.h"

namespace title {
namespace {

TEST(StageSequence, AWonStageLeadsToTheNextOneOrToAnEnding) {
  // Steps 13 and 14 are extra stages, and row 15 ends the route.
  for (int step = 0; step < 15; ++step) stageTable[step] = {step >= 13 ? int32_t(kRowIsExtra) : 0, {step, -1, -1}};
  stageTable[15].key = -1;

  // At step 12 the event of 12 decides between ending 0 and row 13. At step 14 only the event of
  // 13 counts, so a win at 12 still gives ending 1.
  const struct {
    int32_t route;
    int eventStep;            ///< of the route
    int32_t nextRow, ending;  ///< -1: none
  } cases[] = {
      {0, 0, 1, -1}, {12, 0, -1, 0}, {12, 12, 13, -1}, {13, 12, 14, -1}, {14, 12, -1, 1}, {14, 13, -1, 2},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    GameStateReset();
    GameStateSetRoute(each.route);
    StageRecord record{.phase = StagePhase::Play, .countsTime = true};
    record.steps.restart = int8_t(each.route);
    record.steps.steps[each.eventStep].flags = kStageStepEventWon;

    // The second call must have no effect, or restart would be two above the route.
    for (int i = 0; i < 2; ++i) StageWon(record);
    EXPECT_TRUE(record.isStageOver);
    EXPECT_FALSE(record.countsTime);
    EXPECT_EQ(record.steps.restart, each.route + 1);
    EXPECT_TRUE(record.steps.steps[each.route].flags & kStageStepEnded);
    const bool hasEnding = each.ending >= 0;
    EXPECT_EQ(record.phase == StagePhase::Ending, hasEnding);
    EXPECT_EQ(GameStateTestFlag30(), hasEnding);
    EXPECT_EQ(record.result, hasEnding ? ResultStep::None : ResultStep::Begins);
    EXPECT_EQ(record.nextRow, hasEnding ? nullptr : &stageTable[each.nextRow]);
    // A record without an ending keeps 0, the same number as the first ending; the phase checked
    // above tells them apart.
    EXPECT_EQ(record.ending, std::max(each.ending, 0));
  }
}

TEST(StageSequence, TheLastEventOfAShortRouteDecidesAboutItsEnding) {
  for (int step = 0; step < 4; ++step) stageTable[step] = {0, {step, -1, -1}};
  stageTable[4].key = -1;
  // In the third case the last event was at step 3, so the win at step 2 doesn't help and the
  // ending is 1.
  const struct {
    int32_t reached;  ///< the step of the last event; kNoStep: there was none
    int won;          ///< the step of one that was won
    int32_t ending;
  } cases[] = {{kNoStep, 0, 1}, {2, 2, 2}, {3, 2, 1}, {3, 3, 2}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    GameStateReset();
    GameStateSetRoute(3);
    StageRecord record{.phase = StagePhase::Play, .eventStep = each.reached};
    record.steps.steps[each.won].flags = kStageStepEventWon;
    StageWon(record);
    EXPECT_EQ(record.phase, StagePhase::Ending);
    EXPECT_EQ(record.ending, each.ending);
  }
}

TEST(StageSequence, EndingShowsTheResultAndItsScenes) {
  StageRecord record{.phase = StagePhase::Ending};
  int updates = 0;
  // The limit turns an ending that never finishes into a failed check instead of a test that
  // hangs.
  for (; !record.hasEnded && updates < 1000; ++updates) {
    EndingStep(record);
    StageKindZeroStep(record);
  }
  EXPECT_GT(updates, 2);
  EXPECT_LT(updates, 1000);
  EXPECT_EQ(record.chart, StageRecord::Chart::Done);
}

TEST(StageSound, StagesHaveTheirMusic) {
  const HeardTitle sound;
  SndQueueSetup();
  // Indexed by stage. Stage 2 has no music: on the first update it takes the 11 of stage 1, which
  // was ended before it, and with no stage ended it gets none. After an advance it leaves the
  // music that is playing.
  constexpr s32 kMusic[] = {10, 11, kNoMusic, 13};
  const struct {
    int32_t stage;
    int stepsEnded;  ///< all in stage 1
    bool isFirstUpdate, hasAdvanced;
    int32_t before, after;
  } cases[] = {
      {0, 0, true, false, 5, 10}, {2, 1, true, false, 5, 11}, {2, 0, true, false, 5, kNoMusic},
      {3, 0, false, false, 5, 5}, {3, 1, false, true, 5, 13}, {2, 1, false, true, 5, 5},
  };
  for (const auto& each : cases) {
    StageRecord record{
        .stage = each.stage, .music = kMusic, .isFirstUpdate = each.isFirstUpdate, .hasAdvanced = each.hasAdvanced};
    record.steps.restart = int8_t(each.stepsEnded);
    record.steps.steps[0].stage = 1;
    SndMusicPlay(each.before);
    StageMusicStep(record);
    EXPECT_EQ(SndMusicGetNumber(), each.after) << "case " << &each - cases;
  }
}

}  // namespace
}  // namespace title
