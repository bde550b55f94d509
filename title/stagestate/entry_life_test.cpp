// Everything that the sample game can place, from its first frame to its last.
#include <numbers>

#include "sample/encounters.h"
#include "title/gametasks/shots.h"
#include "title/models/display_object.h"
#include "title/pipeline/lights.h"
#include "title/stage/entry_steps.h"
#include "title/stage/stage_tables.h"
#include "title/stageobjects/set_tables.h"
#include "title/stagestate/placed_entries_test_util.h"
#include "title/tasks/score.h"

namespace title {
namespace {

constexpr int32_t kCarriedKind = 34;

class EntryLifeTest : public PlacedEntries {
 protected:
  void SetUp() override {
    for (StageObjPartList& parts : familyModelParts) parts = {};  // what moves on the islands takes memory, too
    PlacedEntries::SetUp();
  }

  bool IsGone() const { return StageObjStateGet(*StageTaskGetWork(), id_).isGone; }

  int ChangedPixels() {
    const Picture with = Look();
    // The second picture is drawn with the entry switched off, so the pixels that differ are those
    // that it covers or lights. The flag is set again afterwards because the caller goes on with
    // the same entry.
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
    // Dividing by the projected scale turns a distance on the screen into one in the scene: 40 to
    // the right at a scale of 2 moves it by 20.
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

  /// From its first frame to its last, twice: once it is shot down, once it gets away.
  void Live(int32_t kind, bool isFirst) {
    const uint32_t carries = stageEntryKinds[kind].carry ? +kPlacementCarries : 0, kills = ScoreGetWord12(0);

    ASSERT_TRUE(Place({.flags = kPlacedByScreen | kPlacementTarget | carries,
                       .position = {0, 40, -150},
                       .motion = kNoMotion,
                       .kind = uint8_t(kind)}));
    ASSERT_TRUE(Find()->flags & kEntryActive);
    EXPECT_TRUE(Find()->markerA);
    // Read now because the entry is gone by the time the second placement needs it.
    const bool stands = Find()->flags & kEntryArmed;
    if (isFirst) {
      EXPECT_GT(ChangedPixels(), 100);
    }
    // The entry is moved again before each look at its marker, since both it and the aim can
    // change from frame to frame.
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
    // The gun above only has to hurt it; the missiles finish it. The limit keeps an entry that
    // can't be hurt from hanging the test.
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
    // Those that stand don't follow a path. They are placed in the world instead, 420 ahead of
    // where the flight has got to, so that it passes them.
    if (stands) {
      comes.flags = kPlacedInWorld;
      comes.position = StageTaskGetWork()->travel + Vec3{0, 40, -420};
      comes.motion = kNoMotion;
    }
    ASSERT_TRUE(Place(comes));
    ASSERT_TRUE(RunUntil([this] { return !Find(); })) << "it stays";
    // Getting away must leave both the state and the kill count alone; only the shooting above may
    // change them.
    EXPECT_FALSE(IsGone()) << "it can't come back";
    EXPECT_EQ(ScoreGetWord12(0), kills + 1);

    // Waits for the carried entries as well, or they would still be there when the next kind is
    // placed.
    ASSERT_TRUE(RunUntil([] { return StageTaskGetWork()->entries.empty(); })) << "what it carried stays";
  }

  static int FreeLights() {
    constexpr int kOwner = 99;
    int count = 0;
    LightFreeUntagged();  // as drawing does
    while (LightAlloc(kOwner) != kNoLight) ++count;
    LightFreeAllTagged(kOwner);
    return count;
  }

  /// Of those that are shown in the scene.
  static int FreeObjects() {
    std::vector<DisplayObject*> objects;
    while (DisplayObject* const object = ObjectAlloc()) objects.push_back(object);
    // The objects have to be collected first: freeing one inside the loop would let it be handed
    // out again without end.
    std::ranges::for_each(objects, ObjectMarkFree);
    return int(objects.size());
  }
};

TEST_F(EntryLifeTest, NothingOfItStays) {
  struct Free {
    int lights, objects;
    bool operator==(const Free&) const = default;
  };
  std::vector<uint32_t> blocks;
  std::vector<Free> free;
  int kinds = 0;
  for (int round = 0; round < 3; ++round) {  // what is made for the first ones and kept is there from the third on
    for (int32_t kind = 1; kind <= 35; ++kind) {
      // Kinds without durability can't be shot down, which Live demands.
      if (!stageEntryKinds[kind].durability || kind == kCarriedKind) continue;
      SCOPED_TRACE(kind);
      ++kinds;
      // A failed ASSERT only leaves Live itself; this macro ends the test, too.
      ASSERT_NO_FATAL_FAILURE(Live(kind, round == 0));
    }
    uint32_t least = UINT32_MAX;
    for (int i = 0; i < 600; ++i) {
      RunFrame();
      // The lowest count of 600 frames leaves out blocks that are taken for a moment only.
      least = std::min(least, MemHeapStats(kHeapMain).usedBlocks);
    }
    blocks.push_back(least);
    free.push_back({FreeLights(), FreeObjects()});
  }
  // Guards against a table so empty that the loops prove nothing: over three rounds, more than 15
  // means at least 6 kinds in each.
  EXPECT_GT(kinds, 15);
  // The second round is the measure for memory, as the first still makes things that are kept.
  // Lights and objects have to be back at the first round's numbers.
  EXPECT_LE(blocks[2], blocks[1]);
  EXPECT_TRUE(free[2] == free[0]);
}

TEST_F(EntryLifeTest, ScriptsAloneAreNobody) {
  const uint32_t kills = ScoreGetWord12(0);
  // Place returns what Find sees after the stage has run, so null means that no entry came of it.
  EXPECT_FALSE(Place({.motion = kNoMotion}));
  EXPECT_EQ(ScoreGetWord12(0), kills);
}

}  // namespace
}  // namespace title
