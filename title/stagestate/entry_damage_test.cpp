// The player's shots and the enemies of the sample game.
#include "title/gametasks/shots.h"
#include "title/stage/stage_task_work.h"
#include "title/stagestate/stage_entries.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/score.h"

namespace title {
namespace {

class EntryDamageTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil([] { return Enemy() != nullptr; }));
    // The id is kept instead of the pointer because the entry goes away when it is shot down; Find
    // then returns null.
    id_ = Enemy()->id;
  }

  static StageWorldEntry* Enemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      if (entry.flags & kEntryHasMatrix && !(entry.flags & kEntryRemoved)) return &entry;
    }
    return nullptr;
  }
  StageWorldEntry* Find() const { return StageWorldFind(id_); }

  /// A shot that is where the enemy is.
  Task22Record* Shoot(int32_t kind, int32_t target = kNoTarget) const {
    return Task22Spawn({.flags = kShotCanHit,
                        .kind = kind,
                        .classes = kFirstPlayerShot,
                        .position = Find()->position,
                        .direction = {0, 0, -1},
                        .target = target});
  }

  int32_t id_ = 0;
};

TEST_F(EntryDamageTest, ShotsWearAnEnemyDownAndItsEndPays) {
  const int32_t durability = Find()->remaining, damage = Task22GetKindWord0(kShotGun);
  // One shot has to leave the enemy alive, or the checks after it would read through a null
  // pointer.
  ASSERT_GT(durability, damage);
  const uint32_t kills = ScoreGetWord12(0);

  // This shot starts at the enemy's own position, so its target is the one thing that keeps it
  // from hitting.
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
  // The shot that didn't hit may still be there and would now count, so it goes before the enemy
  // is worn down.
  Task22RemoveAll();

  // If a shot takes at least 1, as many shots as the enemy has durability are enough; the limit
  // ends the loop when they do nothing. Find comes first because Shoot needs a living enemy.
  for (int shots = 0; Find() && shots < durability; ++shots) {
    Shoot(kShotGun);
    RunFrame();
  }
  EXPECT_FALSE(Find());
  EXPECT_EQ(ScoreGetWord12(0), kills + 1);
  EXPECT_TRUE(StageObjStateGet(*StageTaskGetWork(), id_).isGone);
}

}  // namespace
}  // namespace title
