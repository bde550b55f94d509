// Everything that the sample game can place, from its first frame to its last.
#include <numbers>

#include "sample/stages/encounters.h"
#include "title/engine/effects/left_behind_test_util.h"
#include "title/engine/world/projection.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/weapons/lock_on.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

const Static<StagePlacement[2]> placements;
const Static<StageScriptCommand[3]> commands;

// Runs one object at a time through the stage's own script, in a stage emptied beforehand. Each
// gets the same id, so the tests follow it by id across its whole life, and a second one can take
// the place of the first.
class EntryLifeTest : public SampleTitle {
 protected:
  /// A stage where nothing comes by itself.
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    // Without a command the script places nothing more. What is there already is removed, and 600
    // frames let the rest die away.
    StageTaskGetWork()->command = nullptr;
    StageRemoveAllIfRunning();
    RunFrames(600);
  }

  /// Lets the stage place the object, always with the same id.
  StageWorldEntry* Place(const StagePlacement& placement) {
    placements[0] = placement;
    placements[1] = {.flags = kListEnd};
    commands[0] = {kCommandAbsolute, 0, &placements[0]};
    // A point that the stage doesn't reach, so the script waits here instead of running into its
    // end.
    commands[1] = {kCommandAbsolute, INT32_MAX};  // the stage goes on
    commands[2] = {kListEnd};
    StageTaskWork& work = *StageTaskGetWork();
    work.command = &commands[0];
    work.commandNumber = 0;
    // Number and progress start over with the new list, or the script would go on from where the
    // previous one stood.
    work.commandProgress = 0;
    // The id that the first placement of the first command gets: in stage 2 it is 0x20000 | 0x100
    // = 0x20100.
    id_ = work.stage << 16 | 1 << 8;
    // The state outlasts the entry. Uncleared, isGone from an object shot down earlier would still
    // apply to this one.
    StageObjStateGet(work, id_) = {};
    RunFrames(2);  // what was there before is still counted in the first one
    if (placement.flags & kPlacementTarget) {
      StageObjSetMarkerMode(id_, MarkerMode::On);  // which wakes it
      RunFrame();
    }
    return Find();
  }
  StageWorldEntry* Find() const { return StageWorldFind(id_); }
  bool IsGone() const { return StageObjStateGet(*StageTaskGetWork(), id_).isGone; }

  int ChangedPixels() {
    const Picture with = Look();
    // An inactive entry is skipped when the stage is drawn, so the second picture lacks it. The
    // flag is set again below, and the entry lives on.
    Find()->flags &= ~kEntryActive;
    GameApplication::Update();
    // The pixels are read between the update and the present, while this frame is still being
    // worked on.
    const Picture without{Pixels(0, 0, kScreenWidth, kScreenHeight)};
    GfxPresentFrame();
    Find()->flags |= kEntryActive;
    int changed = 0;
    for (size_t i = 0; i < with.pixels.size(); ++i) changed += with.pixels[i] != without.pixels[i];
    return changed;
  }

  /// Moves it to where the player aims.
  void MoveIntoSight(int32_t point = 0) {
    StageWorldEntry& entry = *Find();
    const auto [seen, scale] = ViewProjectPoint(EntryGetMarkerPoint(entry, point)->center);
    const Vec2 aim = PlayerCurrent().aimOffset;
    // Turns the gap on the screen back into world units: 20 to the side at a scale of 2 means
    // moving by 10. The depth stays, so the scale remains valid.
    entry.position.x = entry.position.x + (aim.x - seen.x) / scale;
    entry.position.y = entry.position.y + (aim.y - seen.y) / scale;
  }

  void Shoot(int32_t kind) const {
    Task22Spawn({.flags = kShotCanHit,
                 .kind = kind,
                 .classes = kFirstPlayerShot,
                 .position = Find()->position,
                 .direction = {0, 0, -1}});
  }

  void Live(int32_t kind);

  /// Fires at it until it is gone. Returns the shots that it took.
  int32_t ShootDown(int32_t weapon, uint32_t way) {
    const bool isMissile = weapon == kShotMissile;
    int32_t shots = 0;
    for (; Find() && shots < 100; ++shots) {
      // Guns fire from 70 in front of the aim point, whereas missiles start at the player and have
      // to find their way.
      const Vec3 target = *StageObjGetAimPoint(id_), from = isMissile ? PlayerGetPosition() : target + Vec3{0, 0, 70};
      // A missile is counted for its target before it is launched, as a lock would do.
      if (isMissile) StageObjStepCounter(id_, true);
      const Task22Record* const shot = Task22Spawn({.flags = kShotCanHit | way,
                                                    .kind = weapon,
                                                    .classes = kFirstPlayerShot,
                                                    .position = from,
                                                    .direction = Vec3Normalize(target - from),
                                                    .target = isMissile ? id_ : kNoTarget,
                                                    .targetSnap = float(isMissile)});
      // Waits until the shot is used up or held, so that one shot is settled before the next is
      // fired and the count is exact.
      EXPECT_TRUE(RunUntil([=] { return !(shot->state & kShotInUse) || shot->state & kShotIsHeld; }));
      EXPECT_EQ(shot->hits, kHitEntry);
    }
    return shots;
  }

  int32_t id_ = 0;
};

/// What can be shot down, and appears by itself.
std::vector<int32_t> Targets() {
  std::vector<int32_t> kinds;
  for (int32_t kind = 1; kind <= 35; ++kind) {
    // Kinds without a score can't be shot down, such as the barriers. Flares are left out, as
    // carriers drop them.
    if (stageEntryKinds[kind].score && kind != kFlare) kinds.push_back(kind);
  }
  // Guards the tests that loop over this list: with a nearly empty table they would pass without
  // testing much.
  EXPECT_GT(kinds.size(), 20u);
  return kinds;
}

/// It is shot down, and comes again to fly past.
void EntryLifeTest::Live(int32_t kind) {
  SCOPED_TRACE(kind);
  const uint32_t carries = stageEntryKinds[kind].carry ? +kPlacementCarries : 0, kills = ScoreGetWord12(0);

  ASSERT_TRUE(Place({.flags = kPlacedByScreen | kPlacementTarget | carries,
                     .position = {0, 40, -150},
                     .motion = kNoMotion,
                     .kind = uint8_t(kind)}));
  ASSERT_TRUE(Find()->flags & kEntryActive);
  EXPECT_TRUE(Find()->markerA);
  // Being armed right after placement is taken as the sign of an object that stands still. It
  // decides how the second one is brought past the player.
  const bool stands = Find()->flags & kEntryArmed;
  EXPECT_GT(ChangedPixels(), 100);
  ASSERT_TRUE(RunUntil([this] {
    MoveIntoSight();
    return Find()->marker;
  }));
  EXPECT_GT(Find()->lockLimit, 0);

  const int32_t durability = Find()->remaining;
  Shoot(kShotGun);
  RunFrame();
  // The first shot may already be the end of a weak one; a missing entry then counts as 0 points.
  EXPECT_EQ(Find() ? +Find()->remaining : 0, std::max(durability - Task22GetKindWord0(kShotGun), 0));
  for (int32_t shots = 0; Find() && shots < durability; ++shots) {
    Shoot(kShotMissile);
    RunFrame();
  }
  EXPECT_FALSE(Find());
  EXPECT_TRUE(IsGone());
  EXPECT_EQ(ScoreGetWord12(0), kills + 1);

  StagePlacement comes{.flags = kPlacedByScreen | kPlacementFixedPath | carries,
                       .position = {-120, 60, -420},
                       .yaw = std::numbers::pi_v<float>,
                       .motionRate = 1,
                       .motionScale = 1,
                       .motion = sample::kPastOnLeft,
                       .kind = uint8_t(kind)};
  // What stands can't follow a path. It is put into the world 420 ahead instead, and the stage's
  // travel carries the player past it.
  if (stands) {
    comes.flags = kPlacedInWorld;
    comes.position = StageTaskGetWork()->travel + Vec3{0, 40, -420};
    comes.motion = kNoMotion;
  }
  ASSERT_TRUE(Place(comes));
  ASSERT_TRUE(RunUntil([this] { return !Find(); })) << "it stays";
  // Leaving isn't dying: the state stays open and no kill is added.
  EXPECT_FALSE(IsGone()) << "it can't come back";
  EXPECT_EQ(ScoreGetWord12(0), kills + 1);

  ASSERT_TRUE(RunUntil([] { return StageTaskGetWork()->entries.empty(); })) << "what it carried stays";
}

TEST_F(EntryLifeTest, NothingOfItStays) {
  for (const int32_t kind : Targets()) {
    Live(kind);
    // A fatal failure in Live only returns from Live, so the loop has to stop by itself.
    ASSERT_FALSE(HasFatalFailure());
  }

  // Takes the lowest use of the heap in 600 frames, since single readings go up and down with the
  // scenery.
  const auto settled = [this] {  // the scenery comes and goes all the time
    uint32_t bytes = UINT32_MAX;
    for (int i = 0; i < 600; ++i) {
      RunFrame();
      bytes = std::min(bytes, MemHeapStats(kHeapMain).usedBytes);
    }
    return bytes;
  };
  const auto liveAgain = [this] {
    for (int i = 0; i < 6; ++i) Live(sample::kCarrier);
  };
  liveAgain();
  const uint32_t bytes = settled();  // what is drawn with buffers has them by now
  const int lights = FreeLights(), objects = FreeObjects();
  liveAgain();
  // Growth must stay below the size of one entry, so even a single one left behind by the six
  // carriers fails the test.
  EXPECT_LT(settled(), bytes + sizeof(StageWorldEntry));
  EXPECT_EQ(FreeLights(), lights);
  EXPECT_TRUE(RunUntil([=] { return FreeObjects() >= objects; })) << objects - FreeObjects() << " objects stay";
}

TEST_F(EntryLifeTest, EveryKindPaysForWhatBringsItDown) {
  const struct {
    int32_t weapon;
    uint32_t way;
    int aimed, special, rolls;  ///< what the kill counts as
  } cases[] = {{kShotGun, 0, 1, 0, 0},
               {kShotGun, kShotInRoll, 1, 0, 1},
               {kShotMissile, kShotInSalvo, 0, 1, 0},
               {kShotMissile, kShotInSpecialMode, 0, 1, 0}};
  const int32_t missile = Task22GetKindWord0(kShotMissile);
  const ScoreRecord& score = PlayerGetSubRecord(0);
  // Division rounded up: 10 points at 3 per shot take (10 + 2) / 3 = 4 shots.
  const auto shotsFor = [](int32_t durability, int32_t damage) { return (durability + damage - 1) / damage; };
  for (const int32_t kind : Targets()) {
    const auto durability = int32_t(+stageEntryKinds[kind].durability);
    for (const auto& [weapon, way, aimed, special, rolls] : cases) {
      SCOPED_TRACE(testing::Message() << "kind " << kind << ", weapon " << weapon);
      // The chain of the previous case must not run on, since its length is compared below.
      ScoreChainEnd();
      RunFrames(2);
      ASSERT_TRUE(
          Place({.flags = kPlacedByScreen, .position = {0, 40, -250}, .motion = kNoMotion, .kind = uint8_t(kind)}));
      GameStateSetLevel(3);
      ScoreLockStage(0);
      // A copy, while `score` is a reference that goes on changing; the checks below compare the
      // two.
      const ScoreRecord before = score;
      const int32_t shots = ShootDown(weapon, way), damage = Task22GetKindWord0(weapon);
      EXPECT_EQ(shots, shotsFor(durability, damage));
      // A weak weapon doesn't make a longer chain: 10 points at 1 per shot take 10 shots, but with
      // missiles of 4 the chain is 3.
      EXPECT_EQ(score.chain, uint32_t(shotsFor(durability, std::max(missile, damage))))
          << "hits are counted in missiles";
      EXPECT_EQ(score.kills - before.kills, 1u);
      EXPECT_EQ(int(score.aimedKills - before.aimedKills), aimed);
      EXPECT_EQ(int(score.specialKills - before.specialKills), special);
      EXPECT_EQ(int(score.rollKills - before.rollKills), rolls);
      // Only full tens of the chain pay, as the division comes first: a chain of 23 gives 2 * 5000
      // = 10000. The time flown since the copy adds 2 per unit.
      const uint32_t bonus = score.chain / 10 * 5000, flight = (score.time - before.time) * 2;
      EXPECT_EQ(score.total - before.total, stageEntryKinds[kind].score + bonus + flight);
      EXPECT_EQ(GameStateGetLevel(), 3) << "icons are for whole stages";
    }
  }
}

TEST_F(EntryLifeTest, OfALargeOneThePartIsMarkedThatThePlayerAimsAt) {
  static const Static<MarkerPointDef[4]> points;
  // Three points at x = -20, 0 and 20 with a radius of 3, far enough apart for the aim to be on
  // one at a time. The key -1 after them ends the list.
  for (int i = 0; i < 3; ++i) points[i] = {0, {float(20 * i - 20), 0, 0}, 3};
  points[3].key = -1;
  ASSERT_TRUE(Place({.flags = kPlacedByScreen, .position = {0, 40, -150}, .motion = kNoMotion, .kind = kBomber}));
  Find()->markerPoints = points.begin();
  for (const int32_t point : {2, 0, 1}) {
    // Switching it off and on drops the mark from the previous pass, so the point has to be chosen
    // anew.
    StageObjSetTargetable(id_, false);
    StageObjSetTargetable(id_, true);
    ASSERT_TRUE(RunUntil([=, this] {
      MoveIntoSight(point);
      return Find()->flags & kEntryAimedAt;
    }));
    EXPECT_EQ(Find()->pointIndex, point);
  }
}

TEST_F(EntryLifeTest, ScriptsAloneAreNobody) {
  const uint32_t kills = ScoreGetWord12(0);
  // No kind is given, so there is nothing to find afterwards, and its passing must not count as a
  // kill.
  EXPECT_FALSE(Place({.motion = kNoMotion}));
  EXPECT_EQ(ScoreGetWord12(0), kills);
}

}  // namespace
}  // namespace title
