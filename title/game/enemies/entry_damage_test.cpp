// The player's shots and the enemies of the sample game.
#include "title/engine/world/collision.h"
#include "title/engine/world/projection.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scores/score.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/weapons/lock_on.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Brings the sample game to its play step and waits for a living drone. The tests keep the drone's
// id rather than a pointer, as the entry can be removed during a frame.
class EntryDamageTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil([] { return Enemy() != nullptr; }));
    id_ = Enemy()->id;
  }

  // Takes the first drone in list order that already has a matrix and isn't removed. Null while
  // the stage task has no work yet, so SetUp can poll it from the first frame on.
  static StageWorldEntry* Enemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      if (entry.kind == kDrone && entry.flags & kEntryHasMatrix && !(entry.flags & kEntryRemoved)) return &entry;
    }
    return nullptr;
  }
  // Looks the enemy up anew at each call. Null once it is gone, which is how the tests notice its
  // end.
  StageWorldEntry* Find() const { return StageWorldFind(id_); }

  /// A shot that is where the enemy is.
  Task22Record* Shoot(int32_t kind, int32_t target = kNoTarget) const {
    // Starting at the enemy's own position, the shot needs no flight to reach it. With kNoTarget
    // it may hit whatever is there; with an id it is meant for that entry alone.
    return Task22Spawn({.flags = kShotCanHit,
                        .kind = kind,
                        .classes = kFirstPlayerShot,
                        .position = Find()->position,
                        .direction = {0, 0, -1},
                        .target = target});
  }

  /// False when it has left without a mark.
  bool AimAtIt() {
    RunUntil([this] {
      StageWorldEntry* const enemy = Find();
      if (enemy) {  // shoved to where the aircraft flies
        // Closes 30% of the remaining gap per frame: with the aim at 10 and the enemy seen at 0, 3
        // is added to the push. The gap is measured again each frame, so the enemy follows an aim
        // that moves.
        enemy->push.x = enemy->push.x + 0.3f * (PlayerCurrent().aimOffset.x - enemy->projected.x);
        enemy->push.y = enemy->push.y + 0.3f * (PlayerCurrent().aimOffset.y - enemy->projected.y);
      }
      return !enemy || enemy->marker;
    });
    return Find();
  }

  int32_t id_ = 0;
};

TEST_F(EntryDamageTest, ShotsWearAnEnemyDownAndItsEndPays) {
  const int32_t durability = Find()->remaining, damage = Task22GetKindWord0(kShotGun);
  ASSERT_GT(durability, damage);
  const uint32_t kills = ScoreGetWord12(0);

  // No entry but the one with the next id may be hurt by this shot, although it is right inside
  // the drone.
  Shoot(kShotGun, id_ + 1);
  RunFrame();
  EXPECT_EQ(Find()->remaining, durability) << "hit by a shot for somebody else";
  Shoot(kShotGun);
  RunFrame();
  EXPECT_EQ(Find()->remaining, durability - damage);
  EXPECT_EQ(ScoreGetWord12(0), kills);

  StageObjSetTargetable(id_, false);
  Shoot(kShotGun);
  RunFrame();
  EXPECT_EQ(Find()->remaining, durability - damage) << "hit although it can't be";
  StageObjSetTargetable(id_, true);
  // Shots that had no effect may still be in flight. They have to go before the next frame, now
  // that the enemy can be hit again.
  Task22RemoveAll();

  // Each hit takes at least one point, so as many shots as there are points must be enough. The
  // bound ends the loop if hits stop counting.
  for (int shots = 0; Find() && shots < durability; ++shots) {
    Shoot(kShotGun);
    RunFrame();
  }
  EXPECT_FALSE(Find());
  EXPECT_EQ(ScoreGetWord12(0), kills + 1);
  // The state is kept by id and outlives the entry, so it can still be asked after Find() gives
  // null.
  EXPECT_TRUE(StageObjStateGet(*StageTaskGetWork(), id_).isGone);
}

TEST_F(EntryDamageTest, WhatThePlayerAimsAtIsMarkedUntilItCantBe) {
  ASSERT_TRUE(AimAtIt());
  const int32_t missile = Task22GetKindWord0(kShotMissile);
  // Missiles needed, rounded up, but three at most: with 7 points left and missiles of 3, (7 + 2)
  // / 3 = 3; with 4 left, 6 / 3 = 2.
  EXPECT_EQ(Find()->lockLimit, std::min((Find()->remaining + missile - 1) / missile, 3));
  EXPECT_TRUE(Find()->flags & kEntryAimedAt);

  // A bar below the mark for each missile that is still missing.
  Find()->remaining = 2 * missile;
  Find()->lockLimit = 2;
  // More than any count can reach, so the first comparison holds whenever the picture is sane.
  int last = kScreenWidth * kScreenHeight;
  // Each pass ends with one more missile counted for the enemy, so the bars must shrink from pass
  // to pass and be gone at 0 missing.
  for (const int missing : {2, 1, 0}) {
    RunFrames(30);
    ASSERT_TRUE(Find());
    const Picture marks = LookAtTask(TaskFindById(TaskId::TargetMarkers));
    const Vec3 place = ViewProjectToScreen(EntryGetMarkerPoint(*Find(), Find()->pointIndex)->center).point;
    const int x = ToInt(place.x), y = ToInt(place.y);
    // Looks at a box of 48 by 20 pixels that begins 38 below the marked point, and counts the
    // pixels with enough red.
    const int lit = marks.Count(x - 24, y + 38, x + 24, y + 58, [](int red, int, int) { return red > 0x60; });
    EXPECT_LT(lit, last) << missing;
    EXPECT_EQ(lit > 0, missing > 0);
    last = lit;
    StageObjStepCounter(id_, true);
  }
  StageObjSetTargetable(id_, false);
  RunFrame();
  EXPECT_FALSE(Find()->marker);
  EXPECT_FALSE(Find()->flags & kEntryAimedAt);
}

TEST_F(EntryDamageTest, TheSpecialModeAimsWithAWiderRing) {
  constexpr float kBeside = 30;
  ASSERT_TRUE(AimAtIt());
  // No frame runs from here on: the marker update is called directly, so the reference stays good
  // and the projected depth has to be set by hand to match the position.
  StageWorldEntry& enemy = *Find();
  enemy.position = PlayerGetPosition() + Vec3{0, 0, -300};
  enemy.projected.z = -300;
  // Decides afresh whether the enemy is aimed at, with the aim `beside` units outside the edge of
  // its marker point. A point of radius 5 seen at x = 0 with scale 2 ends at 10, so 30 beside it
  // puts the aim at 40. Flag and counts are cleared first, or an earlier answer would carry over.
  const auto isAimedAt = [&](float beside) {
    enemy.flags &= ~kEntryAimedAt;
    enemy.lockLimit = enemy.lockCount = 0;
    const Sphere point = EntryGetMarkerPoints(enemy, 1).at(0);
    const Projected place = ViewProjectPoint(point.center);
    PlayerCurrent().aimOffset = {place.point.x + point.radius * place.scale + beside, place.point.y};
    EntryMarkerUpdate(enemy);
    return (enemy.flags & kEntryAimedAt) != 0;
  };
  EXPECT_TRUE(isAimedAt(0));
  EXPECT_FALSE(isAimedAt(kBeside));
  PlayerCurrent().flags |= kPlayerSpecialMode;
  // The mode's flag is set together with a full blend. The ring then reaches 30 beside the edge,
  // but not 60.
  PlayerCurrent().aimBlend = 1;
  EXPECT_TRUE(isAimedAt(kBeside));
  EXPECT_FALSE(isAimedAt(2 * kBeside));
}

TEST_F(EntryDamageTest, NothingStaysMarkedBehindTheScenery) {
  ASSERT_TRUE(AimAtIt());
  StageWorldEntry& enemy = *Find();
  const Vec3 place = enemy.position;
  const float ground = CollideGroundHeight(place);
  // Above the ground comes first: the mark from AimAtIt must survive that pass before the next
  // one, below the ground, takes it away.
  for (const float height : {10.f, -10.f}) {
    enemy.position = {place.x, ground + height, place.z};
    EntryMarkerUpdate(enemy);
    EXPECT_EQ((enemy.flags & kEntryAimedAt) != 0, height > 0) << height;
  }
}

TEST_F(EntryDamageTest, NothingStaysMarkedOnceTheStageIsOver) {
  ASSERT_TRUE(AimAtIt());
  StageWorldEntry& enemy = *Find();
  // Two ways for a stage to be over: still in play while a result awaits the choice, or in its
  // ending with no result.
  for (const auto& [phase, result] :
       {std::pair{StagePhase::Play, ResultStep::AwaitsChoice}, {StagePhase::Ending, ResultStep::None}}) {
    // The previous pass has cleared the mark, so a fully locked enemy is set up again for each
    // case.
    enemy.flags |= kEntryAimedAt | kEntryFullyLocked;
    enemy.lockLimit = enemy.lockCount = 1;
    stageRecord.phase = phase;
    stageRecord.result = result;
    EntryMarkerUpdate(enemy);
    EXPECT_FALSE(enemy.marker);
    EXPECT_FALSE(enemy.flags & kEntryAimedAt) << "or is aimed at anew";
  }
  // The last pass left the result at None, so only the phase has to be put back.
  stageRecord.phase = StagePhase::Play;
}

TEST_F(EntryDamageTest, LinkedEntriesEndWithEachOther) {
  static const Static<StagePlacement[5]> placements;
  int placed = 0;
  // Each call uses its own placement slot and number, 100 and up, so the five entries get
  // different ids. All are of the same kind and hence equally durable.
  const auto place = [&](uint8_t linkId, uint8_t linkTarget, uint32_t flags = 0) {
    StagePlacement& placement = placements[placed];
    placement = {.flags = kPlacedByScreen | flags,
                 .position = {0, 40, -200},
                 .motion = kNoMotion,
                 .kind = 10,
                 .linkId = linkId,
                 .linkTarget = linkTarget};
    StageTaskWork& work = *StageTaskGetWork();
    work.placementNumber = 100 + placed++;
    StageWorldEntrySetup(*StageWorldAddEntry(work), placement);
    return +work.entries.back().id;
  };
  constexpr uint8_t kCharge = 7, kDoor = 9;
  // `near` is linked to the charge; `other` points at id 8, which nobody here has, and must
  // survive the blast.
  const int32_t charge = place(kCharge, 0), near = place(0, kCharge), other = place(0, kCharge + 1);
  const int32_t door = place(kDoor, 0, kPlacementMinor), lever = place(0, kDoor);
  RunFrames(2);
  const uint32_t kills = ScoreGetWord12(0);
  const int32_t durability = StageWorldFind(door)->remaining;

  id_ = door;
  Shoot(kShotGun, door);
  RunFrames(2);
  EXPECT_EQ(Find()->remaining, durability) << "only its lever opens it";
  StageWorldFind(lever)->flags |= kEntrySwitched;
  RunFrame();
  // Once its lever is switched, the door loses a point per frame by itself.
  EXPECT_EQ(Find()->remaining, durability - 1);
  Find()->remaining = 1;
  RunFrame();
  EXPECT_FALSE(Find());
  // The door was placed as minor, so its end pays nothing.
  EXPECT_EQ(ScoreGetWord12(0), kills);

  id_ = charge;
  Find()->remaining = 1;
  Shoot(kShotGun, charge);
  ASSERT_TRUE(RunUntil([=] { return !StageWorldFind(near); })) << "out of reach of the blast";
  EXPECT_FALSE(Find());
  EXPECT_TRUE(StageWorldFind(other));
  // Two kills: the charge and the one that went with it.
  EXPECT_EQ(ScoreGetWord12(0), kills + 2);

  id_ = other;  // what gives no credit yet is as hard for missiles
  Find()->flags |= kEntryMinor;
  Shoot(kShotMissile, other);
  RunFrame();
  // A missile takes no more from a minor entry than a gun shot does. The door's durability serves
  // here because the kinds are the same.
  EXPECT_EQ(Find()->remaining, durability - Task22GetKindWord0(kShotGun));
  StageRemoveAllIfRunning();
  RunFrame();
}

TEST_F(EntryDamageTest, TheAircraftTouchesWhatItFliesInto) {
  StageTaskWork& work = *StageTaskGetWork();
  const Vec3 place{0, 4000, 0}, ahead{0, 0, -1};
  // With the aircraft's radius of 1 they touch at a distance below 4: 4.5 misses, 3.5 touches.
  constexpr float kRadius = 3;
  StageWorldEntry& balloon = *StageWorldAddEntry(work);
  balloon.position = place;
  balloon.hitRadius = kRadius;
  StageWorldTestPlayer({place + Vec3{kRadius + 1.5f, 0, 0}, 1}, ahead, 5);
  EXPECT_FALSE(balloon.flags & kEntryTouched);
  StageWorldTestPlayer({place + Vec3{kRadius + 0.5f, 0, 0}, 1}, ahead, 5);
  EXPECT_TRUE(balloon.flags & kEntryTouched);
  // The entry was added last, so this removes just that one. Its reference is dead afterwards.
  work.entries.pop_back();

  // A pair of posts with a barrier between them, which hurts while it is on.
  StageWorldEntry &post = *StageWorldAddEntry(work), &other = *StageWorldAddEntry(work);
  post.kind = other.kind = kBarrier;
  post.linkId = 1;
  post.position = {5000, 0, 0};
  post.pairVector = {100, 0, 0};
  // The beam runs from x = 5000 to 5100, and this sphere is halfway along it. At a height of 1.5
  // it comes within 0.5 of the line and is hit; at 2.5, further down, it stays 1.5 away and isn't.
  const Sphere between{{5050, 1.5f, 0}, 1};
  EXPECT_EQ(StageWorldTestPlayer(between, ahead, 5).damage, 0);
  post.flags |= kEntryArmed;
  // kBarrier comes last, so the miss below is checked with a kind that does hurt.
  for (const auto& [kind, damage] : {std::pair{kStrongBarrier, 0.3f}, {kChannelLight, 0.f}, {kBarrier, 0.1f}}) {
    post.kind = other.kind = kind;
    EXPECT_EQ(StageWorldTestPlayer(between, ahead, 5).damage, damage) << kind;
  }
  EXPECT_EQ(StageWorldTestPlayer({{5050, 2.5f, 0}, 1}, ahead, 5).damage, 0);
  for (int i = 0; i < 2; ++i) work.entries.pop_back();

  // A second pursuer is as long as the aircraft, wherever it comes from.
  StageWorldEntry& pursuer = *StageWorldAddEntry(work);
  pursuer.pursuer.flags = kPursuerReady | kPursuerSecond;
  pursuer.hitRadius = 2;
  for (int angle = 0; angle < 360; ++angle) {
    SCOPED_TRACE(angle);
    // A unit vector, as 0.36 + 0.64 = 1: angle 0 gives (0, 0.6, 0.8). The distances of 6 and 7.1
    // below are therefore exact along it.
    const Vec3 way{std::sin(float(angle)), std::cos(float(angle)) * 0.6f, std::cos(float(angle)) * 0.8f};
    for (int row = 0; row < 3; ++row) pursuer.matrix[row][2] = way[row];
    pursuer.position = way * -6;
    EXPECT_GT(StageWorldTestPlayer({{0, 0, 0}, 1}, way, 5).damage, 0);
    pursuer.position = way * -7.1f;
    EXPECT_EQ(StageWorldTestPlayer({{0, 0, 0}, 1}, way, 5).damage, 0);
  }
  pursuer.position = {0, 0, 0.1f};
  // The flag is only ever added, so the pass without it has to be the first.
  for (const uint32_t leaves : {0u, uint32_t{kPursuerLeaves}}) {
    pursuer.pursuer.flags |= leaves;
    EXPECT_EQ(StageWorldTestPlayer({{0, 0, 0}, 1}, ahead, 5).damage > 0, !leaves) << "it has passed";
  }
  work.entries.pop_back();
}

}  // namespace
}  // namespace title
