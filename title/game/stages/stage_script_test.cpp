// What a stage places, and when.
#include "sample/writers/file_writer.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/player/player_test_util.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/stages/stage_task.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

using Ids = std::vector<int32_t>;

/// It stays where it is, and the stage can go on without it.
StagePlacement Standing(uint32_t flags = 0) {
  // Without kPlacementOptional the script would wait for the object to go before it runs the next
  // command.
  return {
      .flags = flags | kPlacedInWorld | kPlacementOptional, .position = {0, 0, -500}, .motion = kNoMotion, .kind = 10};
}

// Writes a placement file for stage 0, loads it the way the game does and runs the stage task on
// it. Start has to come first in each test; then At moves the player and shows which entries
// exist.
class StageScriptTest : public PlayerTest {
 protected:
  /// Each command places its own objects.
  void Start(std::vector<std::pair<StageScriptCommand, Vector<StagePlacement>>> script) {
    stageEntryKinds[10] = {.durability = 30};
    sample::FileWriter file;
    Vector<StageScriptCommand> commands;
    for (auto& [command, placements] : script) {
      // The end mark goes in before the address is taken, since adding an element can move the
      // list.
      placements.push_back({.flags = kListEnd});
      command.placements = placements.data();
      commands.push_back(command);
    }
    commands.push_back({kListEnd});
    Vector<StageScript> stages{{0, commands.data()}, {kListEnd}};
    Vector<StagePlacementFile> header{{{}, stages.data()}};
    file.Add(header);
    file.Add(stages);
    file.Add(commands);
    // The lists are those whose addresses the commands hold, which is why the loops go over script
    // by reference.
    for (const auto& [command, placements] : script) file.Add(placements);
    files_.Write("stage_placement.bin", file.Finish());
    StagePlacementLoadStart();
    // Loading goes on over several ticks; the task is created only when the loader has nothing
    // left to do.
    do FileLoaderTick();
    while (FileLoaderActivity());
    StageTaskCreate(0);
    RunFrames(1);
  }
  ~StageScriptTest() { FileLoaderExit(); }

  /// What is there once the player has come so far.
  Ids At(float progress) {
    // One frame per call, so a call runs one command at most, and a test that expects two has to
    // call twice.
    player_.progress = progress;
    RunFrames(1);
    Ids ids;
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) ids.push_back(entry.id);
    return ids;
  }

 private:
  GameFiles files_;
};

TEST_F(StageScriptTest, CommandsRunInTurnAsThePlayerAdvances) {
  Start({{{kCommandAbsolute, 100}, {Standing(), Standing()}},
         {{kCommandRelative, 50}, {Standing()}},
         {{kCommandAbsolute, 400}, {Standing()}}});
  EXPECT_EQ(At(99), Ids{});
  // The ids hold the command, counted from 1, and the placement, counted from 0. The stage is 0
  // and adds nothing.
  EXPECT_EQ(At(100), (Ids{0x100, 0x101}));
  // The second command is due at 100 + 50 = 150.
  EXPECT_EQ(At(149), (Ids{0x100, 0x101}));
  // At 1000 both remaining commands are overdue, at 150 and 400, yet only the first of them runs
  // in this frame.
  EXPECT_EQ(At(1000), (Ids{0x100, 0x101, 0x200})) << "one command in each frame";
  EXPECT_FALSE(StageWorldCountShootable().isScriptOver);
  EXPECT_EQ(At(1000).size(), 4u);
  EXPECT_TRUE(StageWorldCountShootable().isScriptOver);
}

TEST_F(StageScriptTest, AStageWaitsForWhatItNeeds) {
  StagePlacement needed = Standing();
  // No longer optional, so the census counts it as needed.
  needed.flags = kPlacedInWorld;
  Start({{{kCommandAbsolute, 100}, {needed}}, {{kCommandRelative, 10}, {Standing()}}});
  At(100);
  // The second command was due at 110, but the first object holds it back.
  EXPECT_EQ(At(500), Ids{0x100});
  EXPECT_TRUE(StageObjRetireById(0x100));
  EXPECT_EQ(At(500), Ids{});
  At(500);  // it was still counted
  EXPECT_EQ(At(500), Ids{0x200});

  StageSetFlag8(true);
  EXPECT_TRUE(StageObjRetireById(0x200));
  for (int frame = 0; frame < 3; ++frame) At(500);
  EXPECT_FALSE(StageTestFlag2()) << "an event goes on";
  StageSetFlag8(false);
  At(500);
  EXPECT_TRUE(StageTestFlag2());
}

TEST_F(StageScriptTest, VariantsDependOnTheIcons) {
  GameStateSetLevel(2);
  Start({{{kCommandAbsolute, 1}, {Standing(0x02000000), Standing(0x04000000), Standing(0x06000000), Standing()}}});
  // Two icons stand for 0x04000000. The first placement is marked 0x02000000 and is left out, but
  // its number stays used, so the ids start with 0x101.
  EXPECT_EQ(At(1), (Ids{0x101, 0x102, 0x103}));
}

TEST_F(StageScriptTest, AnotherScriptCanTakeItsPlaceAndOnlyTargetsMayCome) {
  Start({{{kCommandAbsolute, 1}, {Standing()}}});
  static const Static<StagePlacement[4]> placements;
  static const Static<StageScriptCommand[2]> script;
  // Only the middle one is a target. The empty PlacementFlag gives both sides of the condition the
  // same type.
  for (int i = 0; i < 3; ++i) placements[i] = Standing(i == 1 ? kPlacementTarget : PlacementFlag{});
  placements[3].flags = script[1].flags = kListEnd;
  script[0] = {kCommandAbsolute, 1, placements.begin()};
  StageTaskWork& work = *StageTaskGetWork();
  const auto play = [&](int32_t stage, bool isRestricted) {
    StageScriptOverride(stage, script);
    work.isRestricted = isRestricted;
    // Clears away the entries of the round before, so that the ids which play returns come from
    // this round alone.
    StageRemoveAllIfRunning();
    RunFrames(1);
    StageScriptRestart(work);
    return At(1);
  };
  EXPECT_EQ(play(work.stage, false), (Ids{0x100, 0x101, 0x102}));
  EXPECT_EQ(play(work.stage, true), Ids{0x101});
  // The replacement is meant for the next stage, so the current one runs its own script with a
  // single object.
  EXPECT_EQ(play(work.stage + 1, false), Ids{0x100});
  StageScriptOverride(0, nullptr);
}

TEST_F(StageScriptTest, WhatIsDestroyedStaysSoUntilItIsForgotten) {
  Start({{{kCommandAbsolute, 100}, {Standing(), Standing()}}});
  EXPECT_EQ(At(100).size(), 2u);
  StageObjMarkGone(Ids{0x100});
  const auto playAgain = [this] {
    // A restart by itself keeps the states, so the object marked as gone is retired as soon as it
    // is placed.
    StageScriptRestart(*StageTaskGetWork());
    StageRemoveAllIfRunning();
    At(0);
    return At(100);
  };
  EXPECT_EQ(playAgain(), Ids{0x101});
  // Only asks for it: the states are forgotten in the restart within playAgain, after which both
  // objects come back.
  StageObjStateClearNow(false);
  EXPECT_EQ(playAgain(), (Ids{0x100, 0x101}));
}

TEST_F(StageScriptTest, ThereIsRoomFor256) {
  Start({{{kCommandAbsolute, 1}, Vector<StagePlacement>(300, Standing())}});
  // The command has 300 placements. When no entry can be added it gives up the rest, and the 256
  // that were placed stay.
  EXPECT_EQ(At(1).size(), 256u);
  EXPECT_FALSE(StageWorldAddEntry(*StageTaskGetWork()));
}

TEST_F(StageScriptTest, EntriesAreKnownByTheirIds) {
  Start({{{kCommandAbsolute, 1},
          {Standing(kPlacementTarget), Standing(kPlacementTarget | kPlacementMinor), Standing()}}});
  At(1);
  int32_t ids[4];
  EXPECT_EQ(StageObjCollectIds(ids), 2);
  // The size of the span limits what is collected, though two ids are there.
  EXPECT_EQ(StageObjCollectIds(std::span(ids, 1)), 1);
  EXPECT_EQ(StageObjGetMarkState(0x100), TargetState::Target);
  EXPECT_EQ(StageObjGetMarkState(0x101), TargetState::Minor);
  EXPECT_EQ(StageObjGetMarkState(0x102), TargetState::NoTarget);

  StageWorldEntry& entry = *StageWorldFind(0x102);
  entry.remaining = 20;
  StageObjApplyDamage(0x102, 50);
  // 50 is more than the 20 that remain. The rest stops at 0, while damageTotal keeps the full 50.
  EXPECT_EQ(StageObjGetRemaining(0x102), 0);
  EXPECT_EQ(entry.damageTotal, 50);

  entry.lockLimit = 1;
  // The second step up finds the limit of 1 reached and changes nothing.
  for (const bool up : {true, true}) StageObjStepCounter(0x102, up);
  EXPECT_EQ(entry.lockCount, 1);
  EXPECT_TRUE(entry.flags & kEntryFullyLocked);
  StageObjStepCounter(0x102, false);
  // A step down takes the lock back and also lowers the limit, here from 1 to 0.
  EXPECT_EQ(entry.lockLimit, 0);

  EXPECT_EQ(StageObjGetKind(0x102), 10);
  // No entry has the id 7. Each question about it has an answer of its own for that case, and none
  // of them fails.
  EXPECT_EQ(StageObjGetKind(7), 1);
  EXPECT_FALSE(StageObjGetPosition(7));
  EXPECT_EQ(StageObjGetParamA(7), -1);
  EXPECT_EQ(StageObjSetActorValue(7, 0.5f), -1);
  EXPECT_EQ(StageObjGetMarkState(7), TargetState::None);
}

TEST_F(StageScriptTest, OfEntriesWithTheSameIdOneCanBeLockedOnTo) {
  Start({{{kCommandAbsolute, 1}, {Standing(), Standing()}}});
  At(1);
  StageTaskWork& work = *StageTaskGetWork();
  for (StageWorldEntry& entry : work.entries) {
    // Both entries now share one id, and each could take one lock.
    entry.id = 0x100;
    entry.flags |= kEntryAimedAt;
    entry.lockLimit = 1;
  }
  StageEndOfFrame(work);
  EXPECT_EQ(StageListLowestPendingId(), 0x100);
  StageObjStepCounter(0x100, true);
  // The second entry still has a lock to give, but its id counts as done once one of the two is
  // locked.
  EXPECT_EQ(StageListLowestPendingId(), -1) << "a salvo would never end";
}

TEST_F(StageScriptTest, ShotsComeCloserTogetherInHardTurns) {
  Start({{{kCommandAbsolute, 1}, {Standing()}}});
  TimeScaleCreateTask();
  RunFrames(1);
  const auto after = [this](int frames, float control) {
    for (; frames > 0; --frames) {
      player_.controlLateral = control;
      player_.move = {control, 0, -1};
      // Called directly, so that each turn of the loop counts as one frame without running the
      // rest of the game.
      StageTrackPlayer(*StageTaskGetWork());
    }
    return StageGetFloat804();
  };
  for (const float side : {1.f, -1.f}) {
    // The value holds at 1 for the first 30 frames of a hard turn, then falls to 0 over the next
    // 60, so that it is at 0.5 after 60 frames in all.
    EXPECT_EQ(after(30, side), 1);
    EXPECT_NEAR(after(30, side), 0.5f, 0.001f);
    EXPECT_NEAR(after(30, side), 0, 0.001f);
    EXPECT_NEAR(after(100, side), 0, 0.001f);
    // A slight move to the other side is enough to bring it back to 1 in a single frame, which
    // also lets the loop start afresh with the other side.
    EXPECT_EQ(after(1, -0.1f * side), 1) << "he turns back";
    EXPECT_EQ(after(200, 0), 1);
  }
}

TEST_F(StageScriptTest, DestroyedTargetsAreCounted) {
  Start({{{kCommandAbsolute, 1},
          {Standing(kPlacementTarget), Standing(kPlacementTarget), Standing(kPlacementTarget | kPlacementMinor)}}});
  At(1);
  StageWorldEntry &own = *StageWorldFind(0x100), &others = *StageWorldFind(0x101), &minor = *StageWorldFind(0x102);
  own.remaining = others.remaining = minor.remaining = 0;
  // The first entry keeps the killer it was placed with; the other two are put down to player 1.
  others.killer = minor.killer = 1;
  for (int i = 0; i < 2; ++i) StageRemoveAllIfRunning();  // the second time there is nothing to do
  EXPECT_EQ(StageGetWorkU16At496(), 1);
  // All three destroyed entries are in this count, and the second removal has not added them
  // again.
  EXPECT_EQ(StageGetWorkU16(), 3);
  EXPECT_EQ(StageGetWorkU16At506(), 1);
  // The script is not restarted, so its command does not run a second time and the stage stays
  // empty.
  EXPECT_EQ(At(1), Ids{});
}

}  // namespace
}  // namespace title
