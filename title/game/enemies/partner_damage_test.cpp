// A partner's machine that tells of the damage there.
#include "sample/encounters.h"
#include "title/engine/core/task_manager.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scores/score.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

class PartnerDamageTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil([this] { return FindEnemy(); }));
    partnerChannel = &channel_;
  }
  void TearDown() override {
    partnerChannel = nullptr;
    SampleTitle::TearDown();
  }

  bool FindEnemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return false;
    for (const StageWorldEntry& entry : work->entries) {
      if (entry.kind != sample::kDrone || !(entry.flags & kEntryHasMatrix) || entry.flags & kEntryRemoved) continue;
      id_ = entry.id;
      return true;
    }
    return false;
  }

  void Ask() {
    StageTaskGetWork()->damageQueries.ids.push_back(id_);
    RunFrame();
    ASSERT_EQ(channel_.question, kAskDamage);
    ASSERT_EQ(channel_.subject, id_);
    EXPECT_TRUE(channel_.isTaken);
  }
  void Reply(int32_t subject, int32_t damage) {
    channel_.question = kNoQuestion;
    channel_.answered = kAskDamage;
    channel_.answeredSubject = subject;
    channel_.reply = damage;
    RunFrame();
  }

  PartnerChannel channel_;
  int32_t id_ = 0;
};

TEST_F(PartnerDamageTest, RepliesWearAnEnemyDownAndItsEndThereGivesNoCredit) {
  const int32_t durability = StageWorldFind(id_)->remaining;
  ASSERT_GT(durability, 1);
  const uint32_t kills[] = {ScoreGetWord12(0), ScoreGetWord12(1)};

  Ask();
  Reply(id_ + 1, 1);
  EXPECT_EQ(StageWorldFind(id_)->remaining, durability) << "the reply is about another one";
  Reply(id_, 1);
  EXPECT_EQ(StageWorldFind(id_)->remaining, durability - 1);
  EXPECT_FALSE(channel_.isTaken);

  Ask();
  Reply(id_, -1);
  EXPECT_FALSE(StageWorldFind(id_));
  EXPECT_TRUE(StageObjStateGet(*StageTaskGetWork(), id_).isGone);
  EXPECT_EQ(ScoreGetWord12(0), kills[0]);
  EXPECT_EQ(ScoreGetWord12(1), kills[1]);
  EXPECT_TRUE(StageTaskGetWork()->damageQueries.ids.empty());
}

TEST_F(PartnerDamageTest, AsksAgainWithoutAReply) {
  Ask();
  for (int time = 0; time < 2; ++time) {
    channel_.question = kNoQuestion;
    RunFrames(10);
    EXPECT_EQ(channel_.question, kNoQuestion) << "too early";
    RunFrame();
    EXPECT_EQ(channel_.question, kAskDamage);
  }
  EXPECT_TRUE(channel_.isTaken);
  TaskKill(TaskFindById(TaskId::Stage));
  RunFrame();
  EXPECT_FALSE(StageTaskGetWork());
  EXPECT_FALSE(channel_.isTaken) << "nobody else can ask after the stage";
}

}  // namespace
}  // namespace title
