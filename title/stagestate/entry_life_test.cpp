// Everything that the sample game can place, from its first frame to its last.
#include "sample/encounters.h"
#include "title/gametasks/shots.h"
#include "title/pipeline/lights.h"
#include "title/stage/entry_steps.h"
#include "title/stage/stage_tables.h"
#include "title/stagestate/stage_entries.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/score.h"

namespace title {
namespace {

constexpr int32_t kCarriedKind = 34;

class EntryLifeTest : public SampleTitle {
 protected:
  /// A stage where nothing comes by itself.
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    StageTaskGetWork()->command = nullptr;
    StageRemoveAllIfRunning();
    RunFrames(600);
  }

  /// Lets the stage place the object, always with the same id.
  StageWorldEntry* Place(const StageScriptCommand* command) {
    StageTaskWork& work = *StageTaskGetWork();
    work.command = command;
    work.commandNumber = 0;
    work.commandProgress = 0;
    id_ = work.stage << 16 | 1 << 8;
    StageObjStateGet(work, id_) = {};
    RunFrame();
    return Find();
  }
  StageWorldEntry* Find() const { return StageWorldFind(id_); }
  bool IsGone() const { return StageObjStateGet(*StageTaskGetWork(), id_).isGone; }

  int ChangedPixels() {
    const Picture with = Look();
    Find()->flags &= ~kEntryActive;
    GameApplication::Update();
    const Picture without{Pixels(0, 0, kScreenWidth, kScreenHeight)};
    GfxPresentFrame();
    Find()->flags |= kEntryActive;
    int changed = 0;
    for (size_t i = 0; i < with.pixels.size(); ++i) changed += with.pixels[i] != without.pixels[i];
    return changed;
  }

  /// Moves it to where the player aims.
  void MoveIntoSight() {
    StageWorldEntry& entry = *Find();
    const Vec2 aim = PlayerCurrent().aimOffset;
    entry.position.x = entry.position.x + (aim.x - entry.projected.x) / entry.projectedScale;
    entry.position.y = entry.position.y + (aim.y - entry.projected.y) / entry.projectedScale;
  }

  void Shoot(int32_t kind) const {
    Task22Spawn({.flags = kShotCanHit,
                 .kind = kind,
                 .classes = kFirstPlayerShot,
                 .position = Find()->position,
                 .direction = {0, 0, -1}});
  }

  static int FreeLights() {
    constexpr int kOwner = 99;
    int count = 0;
    while (LightAlloc(kOwner) != kNoLight) ++count;
    LightFreeAllTagged(kOwner);
    return count;
  }

  int32_t id_ = 0;
};

TEST_F(EntryLifeTest, NothingOfItStays) {
  StagePlacement placements[] = {{}, {.flags = kListEnd}};
  const StageScriptCommand commands[] = {{kCommandAbsolute, 0, placements}, {kCommandAbsolute, INT32_MAX}, {kListEnd}};
  uint32_t blocks = UINT32_MAX;
  for (int i = 0; i < 300; ++i) {
    RunFrame();
    blocks = std::min(blocks, MemHeapStats(kHeapMain).usedBlocks);
  }
  const int lights = FreeLights();

  int kinds = 0;
  for (int32_t kind = 1; kind <= 35; ++kind) {
    const StageKindEntry& about = stageEntryKinds[kind];
    if (!about.durability || kind == kCarriedKind) continue;
    SCOPED_TRACE(kind);
    ++kinds;
    const uint32_t carries = about.carry ? +kPlacementCarries : 0, kills = ScoreGetWord12(0);

    placements[0] = {.flags = kPlacedByScreen | carries, .position = {0, 40, -150}, .motion = kNoMotion, .kind = uint8_t(kind)};
    ASSERT_TRUE(Place(commands));
    ASSERT_TRUE(Find()->flags & kEntryActive);
    EXPECT_GT(ChangedPixels(), 100);
    ASSERT_TRUE(RunUntil([this] {
      MoveIntoSight();
      return Find()->marker;
    }));
    EXPECT_GT(Find()->lockLimit, 0);

    const int32_t durability = Find()->remaining;
    Shoot(kShotGun);
    RunFrame();
    ASSERT_TRUE(Find());
    EXPECT_LT(Find()->remaining, durability);
    for (int32_t shots = 0; Find() && shots < durability; ++shots) {
      Shoot(kShotMissile);
      RunFrame();
    }
    EXPECT_FALSE(Find());
    EXPECT_TRUE(IsGone());
    EXPECT_EQ(ScoreGetWord12(0), kills + 1);

    placements[0] = {.flags = kPlacedByScreen | kPlacementFixedPath | carries,
                     .position = {-120, 60, -420},
                     .yaw = std::numbers::pi_v<float>,
                     .motionRate = 1,
                     .motionScale = 1,
                     .motion = sample::kPastOnLeft,
                     .kind = uint8_t(kind)};
    ASSERT_TRUE(Place(commands));
    ASSERT_TRUE(RunUntil([this] { return !Find(); })) << "it stays";
    EXPECT_FALSE(IsGone()) << "it can't come back";
    EXPECT_EQ(ScoreGetWord12(0), kills + 1);

    ASSERT_TRUE(RunUntil([] { return StageTaskGetWork()->entries.empty(); })) << "what it carried stays";
    ASSERT_TRUE(RunUntil([=] { return MemHeapStats(kHeapMain).usedBlocks <= blocks; }))
        << MemHeapStats(kHeapMain).usedBlocks - blocks << " blocks stay";
    EXPECT_EQ(FreeLights(), lights);
  }
  EXPECT_GT(kinds, 5);
}

TEST_F(EntryLifeTest, ScriptsAloneAreNobody) {
  const EntryScriptRecord script[] = {{kOpItemValue, 0, 0}, {-1}};
  StagePlacement placements[] = {{.motion = kNoMotion, .script = const_cast<EntryScriptRecord*>(script)},
                                 {.flags = kListEnd}};
  const StageScriptCommand commands[] = {{kCommandAbsolute, 0, placements}, {kCommandAbsolute, INT32_MAX}, {kListEnd}};
  const uint32_t kills = ScoreGetWord12(0);
  EXPECT_FALSE(Place(commands));
  EXPECT_EQ(ScoreGetWord12(0), kills);
}

}  // namespace
}  // namespace title
