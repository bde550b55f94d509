// How the enemies of the sample game move, beside their paths.
#include <gmock/gmock.h>

#include <algorithm>
#include <cctype>
#include <numbers>

#include "sample/stages/encounters.h"
#include "title/engine/core/frame_timing.h"
#include "title/game/actors/actor.h"
#include "title/game/display/message_tables.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

class EntryMotionTest : public SampleTitle {
 protected:
  // The tests need a stage in play, since they read the entries of the running stage task.
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
  }

  // The first entry in the order of the stage's list for which holds is true. Entries whose matrix
  // hasn't been built yet are skipped, and the result is null if there is no stage task or no
  // match.
  template <class Holds>
  static StageWorldEntry* Find(Holds holds) {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      if (entry.flags & kEntryHasMatrix && holds(entry)) return &entry;
    }
    return nullptr;
  }
  static StageWorldEntry* Carrier() {
    return Find([](const StageWorldEntry& entry) { return entry.childCount > 0; });
  }
  /// Beside what the stage places. Returns its id.
  static int32_t Place(const StagePlacement& placement) {
    // StageWorldEntrySetup keeps a pointer to the placement, so it must outlive this call. Each
    // call overwrites the same one, so an entry placed earlier then points to the newer data.
    static const Static<StagePlacement> place;
    *place = placement;
    StageTaskWork& work = *StageTaskGetWork();
    work.placementNumber = 100;
    StageWorldEntry& entry = *StageWorldAddEntry(work);
    StageWorldEntrySetup(entry, *place);
    return entry.id;
  }
  static int Carried(int32_t mode) {
    int count = 0;
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
      count += entry.kind == kFlare && entry.childMode == mode;
    }
    return count;
  }
};

TEST_F(EntryMotionTest, CarriersReleaseOneBatchAfterAnother) {
  ASSERT_TRUE(RunUntil([] { return Carrier() != nullptr; }));
  // The id is kept because Carrier() looks for a childCount above 0 and no longer finds this entry
  // once its last child is released.
  const int32_t id = Carrier()->id;
  const CarryParams carry = *Carrier()->kindEntry->carry;
  EXPECT_TRUE(Carrier()->flags & kEntryMinor) << "can be marked too early";

  // With a count of 6 and a batch of 2, for example, the loop expects 2, 4 and then 6 released.
  for (int released = carry.batch; released <= carry.count; released += carry.batch) {
    int frames = 0;
    // Counts the frames inside the condition. It also ends when the carrier is gone, so that the
    // check two lines below reports this and not a timeout.
    ASSERT_TRUE(RunUntil([&] { return ++frames && (Carried(kChildReleased) >= released || !StageWorldFind(id)); }));
    EXPECT_GE(frames, FrameScale(carry.delay));
    ASSERT_TRUE(StageWorldFind(id)) << "it has gone with " << carry.count - released;
    EXPECT_EQ(Carried(kChildReleased), released);
    EXPECT_EQ(StageWorldFind(id)->childCount, carry.count - released);
    // Flares that aren't released yet must stay within 5 units of the carrier.
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
      if (entry.kind != kFlare || entry.childMode == kChildReleased) continue;
      EXPECT_LT(Length(entry.position - StageWorldFind(id)->position), 5);
    }
  }
  // The last batch has just left, and the carrier gets one more frame to drop its minor flag.
  RunFrame();
  EXPECT_FALSE(StageWorldFind(id)->flags & kEntryMinor);

  StageWorldEntry* const last = Find([](const StageWorldEntry& entry) { return entry.childMode == kChildReleased; });
  EXPECT_TRUE(last->trail);
  // Falling shows as a y velocity that keeps decreasing, so the value after ten frames must be
  // lower.
  const float speed = last->ChildVelocity().y;
  RunFrames(10);
  EXPECT_LT(last->ChildVelocity().y, speed) << "they don't fall";
  ASSERT_TRUE(RunUntil([] { return Carried(kChildReleased) == 0; })) << "they burn for ever";
}

TEST_F(EntryMotionTest, WhatIsCarriedGoesWithItsCarrier) {
  // Waits for a moment when some flares are released and the carrier still exists, so that both
  // groups can be told apart after it is retired.
  ASSERT_TRUE(RunUntil([] { return Carrier() && Carried(kChildReleased) > 0; }));
  StageObjRetireById(Carrier()->id);
  RunFrames(2);
  EXPECT_EQ(Carried(kChildFollows) + Carried(kChildWaits), 0);
  EXPECT_GT(Carried(kChildReleased), 0) << "these have left it";
}

// Compares the timeStep of drones that appear while the player slows down, does nothing, or speeds
// up.
TEST_F(EntryMotionTest, ComesFasterAsThePlayerDoes) {
  const auto isDrone = [](const StageWorldEntry& entry) { return entry.kind == sample::kDrone; };
  // The key stays down until a drone is found, so that the drone is read while the player still
  // has that pace. SDL_SCANCODE_UNKNOWN stands for no key.
  const auto paceWith = [&](SDL_Scancode key) {
    Hold(key);
    RunFrames(60);
    EXPECT_TRUE(RunUntil([=] { return Find(isDrone); }));
    Hold(key, false);
    return +Find(isDrone)->timeStep;
  };
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  // The three declarators are initialised from left to right, so the runs follow one another in
  // the same stage.
  const float slow = paceWith(SDL_SCANCODE_A), usual = paceWith(SDL_SCANCODE_UNKNOWN), fast = paceWith(SDL_SCANCODE_S);
  EXPECT_LT(slow, 0.9f * usual);
  EXPECT_GT(fast, 1.1f * usual);
}

TEST_F(EntryMotionTest, TheAircraftShovesAside) {
  const auto isDrone = [](const StageWorldEntry& entry) { return entry.kind == sample::kDrone; };
  ASSERT_TRUE(RunUntil([=] { return Find(isDrone); }));
  StageWorldEntry& enemy = *Find(isDrone);
  ASSERT_TRUE(ActorGetCollisionId(enemy.actor));
  // Otherwise StageWorldEntryBuildMatrix could size the enemy by its distance from the player,
  // which this test changes.
  enemy.flags &= ~kEntryGrows;
  const float radius = PlayerGetRadii().separation / 2;
  ASSERT_GT(radius, 0);
  // Starts from no push and rebuilds the matrix after moving the enemy, so that the matrix agrees
  // with the new position when StageWorldEntryPushOut runs.
  const auto pushFrom = [&](const Vec3& offset) {
    enemy.push = {};
    enemy.position = PlayerGetDrawPosition() + offset;
    StageWorldEntryBuildMatrix(enemy);
    StageWorldEntryPushOut(enemy);
    return enemy.push;
  };
  EXPECT_EQ(pushFrom({500, 0, 0}), Vec3{});
  EXPECT_FALSE(enemy.flags & kEntryTouched);

  // Half the radius away, so the two overlap and the enemy has to be moved.
  const Vec3 above{0, radius / 2, 0}, push = pushFrom(above);
  EXPECT_TRUE(enemy.flags & kEntryTouched);
  EXPECT_GT(Length(push), 0);
  EXPECT_LE(Length(push), radius * 1.01f);
  // The push is recorded in the entry and also added to its position at once.
  EXPECT_LT(Length(enemy.position - (PlayerGetDrawPosition() + above + push)), 0.01f);
}

// Covers the factor from Appeared. kPlacedByScreen lets it grow by time whatever the stage byte
// is.
TEST_F(EntryMotionTest, GrowsToItsSizeAsItAppears) {
  constexpr int16_t kTime = 60;
  const int32_t id = Place(
      {.flags = kPlacedByScreen, .position = {0, 40, -200}, .motion = kNoMotion, .appearTime = kTime, .kind = kDrone});
  const StageWorldEntry& enemy = *StageWorldFind(id);
  std::vector<float> sizes;
  // Runs for twice the time, so that the last size is the full one.
  for (int i = 0; i < 2 * kTime; ++i) {
    RunFrame();
    sizes.push_back(enemy.scale);
  }
  EXPECT_LT(sizes[0], 0.1f * sizes.back());
  // Index 30 is taken after 31 of the 60 frames, so about half the size is expected.
  EXPECT_NEAR(sizes[kTime / 2] / sizes.back(), 0.5f, 0.1f);
  EXPECT_EQ(sizes[kTime + 10], sizes.back());
  StageObjRetireById(id);
  RunFrame();
}

TEST_F(EntryMotionTest, FollowsItsPathOrTheMirroredOneAndStandsWithoutAny) {
  constexpr int32_t kNoSuchPath = 9999;
  // Returns how far a drone gets in 60 frames, measured from where it is after its first two. It
  // is retired afterwards, so each flight starts alone.
  const auto fly = [&](int32_t path, uint32_t flags) {
    const int32_t id = Place({.flags = kPlacedByScreen | kPlacementFixedPath | flags,
                              .position = {0, 60, -420},
                              .yaw = std::numbers::pi_v<float>,
                              .motionRate = 1,
                              .motionScale = 1,
                              .motion = path,
                              .kind = kDrone});
    RunFrames(2);
    const StageWorldEntry* const enemy = StageWorldFind(id);
    // A missing drone gives a way so long that the comparisons below fail.
    if (!enemy) return Vec3{-1000, 0, 0};
    const Vec3 start = enemy->position;
    RunFrames(60);
    const Vec3 way = enemy->position - start;
    StageObjRetireById(id);
    RunFrame();
    return way;
  };
  const Vec3 way = fly(sample::kPastOnLeft, 0), mirrored = fly(sample::kPastOnLeft, kPlacementMirrored);
  EXPECT_GT(std::abs(way.x), 10);
  // Mirroring negates x and leaves z as it is.
  EXPECT_NEAR(mirrored.x, -way.x, 1);
  EXPECT_NEAR(mirrored.z, +way.z, 1);
  // An unknown path must leave the drone in its place and not remove it.
  EXPECT_LT(Length(fly(kNoSuchPath, 0)), 1);
}

TEST_F(EntryMotionTest, TheRadioSaysOnWhichSideItAppears) {
  stageRecord.openingCue = 0;  // nothing else is said
  stageRecord.stageCue = StageCueCount(GameStateGetStage());
  // Negative x is left of the player and positive x right of him.
  for (const auto& [x, side] : {std::pair{-300.f, "left"}, {300.f, "right"}}) {
    // Drops the message of the previous pass, so that it can't be mistaken for the new one.
    MsgCueCancel();
    StageTaskGetWork()->untilCue.activations = 1;
    Place({.flags = kPlacedByScreen, .position = {x, 40, -300}, .motion = kNoMotion, .kind = kDrone});
    RunFrame();
    // The position of the cue in messageCues is also the index of its text.
    const auto cue = std::find(messageCues.begin(), messageCues.end(), MsgCueGetCurrent());
    ASSERT_NE(cue, messageCues.end());
    std::string said = messageTexts[1][cue - messageCues.begin()].get();
    std::ranges::transform(said, said.begin(), [](char letter) { return char(std::tolower(letter)); });
    EXPECT_THAT(said, testing::HasSubstr(side));
  }
}

TEST_F(EntryMotionTest, MovesOnAlongItsPathUntilItIsAheadAgain) {
  const auto isOnPath = [](const StageWorldEntry& entry) { return entry.flags & kEntryMoves; };
  ASSERT_TRUE(RunUntil([=] { return Find(isOnPath); }));
  StageWorldEntry& enemy = *Find(isOnPath);
  Vec3& travel = StageTaskGetWork()->travel;
  // The depth reached along the path, scaled as FollowPath scales it.
  const auto place = [&] { return MotionEvaluate(enemy.motion)->position.z * enemy.motionScale; };

  // No frame runs from here on, so the travel set by hand stays. The path's base is now 100 ahead
  // of the player, and its time must not change.
  travel.z = enemy.pathBase.z + 100;  // he is still before it
  const float time = MotionGetTime(enemy.motion);
  EXPECT_TRUE(StageObjAdvanceToDistance(enemy.id, -200));
  EXPECT_EQ(MotionGetTime(enemy.motion), time);

  // The base now lies 100 behind the player, so being at -200 takes a place of -300 or less on the
  // path: 100 - 300 = -200.
  travel.z = enemy.pathBase.z - 100;
  EXPECT_TRUE(StageObjAdvanceToDistance(enemy.id, -200));
  EXPECT_LE(place(), -300);
  // One step back must fall short again, which shows that the path was moved no further than
  // needed.
  MotionAdvance(enemy.motion, -1);
  EXPECT_GT(place(), -300);
  EXPECT_FALSE(StageObjAdvanceToDistance(enemy.id, -20000)) << "its path isn't as long";

  EXPECT_TRUE(StageObjAdvanceMotion(enemy.id, 10));
  // The time is counted from the start of the path, with nothing left over from the moves above.
  EXPECT_EQ(StageObjGetMotionTime(enemy.id), 10 * enemy.motionRate);
  EXPECT_FALSE(StageObjAdvanceMotion(7, 10));
}

}  // namespace
}  // namespace title
