// A partner's machine that tells of the damage there.
#include "sample/stages/encounters.h"
#include "title/engine/core/task_manager.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Plays the partner's machine against a running sample stage. SetUp brings the stage to play,
// finds one drone and hangs the fixture's own channel into the global partnerChannel. Tests of the
// dialogue queue an id, run a frame and edit the channel's fields as the partner would. The other
// tests go past the channel: they hand told hits to StageHitsTake, or shoot and read what
// StageHitsTell gives. The drone is kept by its id and looked up again after frames, since it can
// vanish.
class PartnerDamageTest : public SampleTitle {
 protected:
  // The channel goes in last, so the stage puts no question into it while the drone is still being
  // sought.
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil([this] { return FindEnemy(); }));
    partnerChannel = &channel_;
  }
  // The global pointer is cleared first, because the channel dies with the fixture.
  void TearDown() override {
    partnerChannel = nullptr;
    SampleTitle::TearDown();
  }

  // Polled frame by frame, so a stage that has no task yet just gives false. A drone counts once
  // it has a matrix and as long as it isn't removed.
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

  // One frame is enough for the queued id to become the channel's question.
  void Ask() {
    StageTaskGetWork()->damageQueries.ids.push_back(id_);
    RunFrame();
    ASSERT_EQ(channel_.question, kAskDamage);
    ASSERT_EQ(channel_.subject, id_);
    EXPECT_TRUE(channel_.isTaken);
  }
  // Clearing the question marks it as read. The answer names its subject, which lets a test reply
  // about the wrong entry.
  void Reply(int32_t subject, int32_t damage) {
    channel_.question = kNoQuestion;
    channel_.answered = kAskDamage;
    channel_.answeredSubject = subject;
    channel_.reply = damage;
    RunFrame();
  }

  // Spawns the shot without running a frame. Fired from the drone's own place it hits in the next
  // frame; fired from afar it merely follows its target.
  void Shoot(int32_t kind, const Vec3& from) const {
    ASSERT_TRUE(Task22Spawn({.flags = kShotCanHit,
                             .player = PlayerGetIndex(),
                             .kind = kind,
                             .classes = kFirstPlayerShot,
                             .position = from,
                             .direction = {0, 0, -1},
                             .target = id_,
                             .targetSnap = 1}));
  }

  PartnerChannel channel_;
  int32_t id_ = 0;
};

TEST_F(PartnerDamageTest, RepliesWearAnEnemyDownAndItsEndThereGivesNoCredit) {
  // More than 1 is needed, or the first reply would already destroy it.
  const int32_t durability = StageWorldFind(id_)->remaining;
  ASSERT_GT(durability, 1);
  const uint32_t kills[] = {ScoreGetWord12(0), ScoreGetWord12(1)};

  Ask();
  // A reply about the neighbouring id changes nothing and leaves the question open, so the right
  // reply can follow without another Ask. With 3 remaining it stays 3, then becomes 2.
  Reply(id_ + 1, 1);
  EXPECT_EQ(StageWorldFind(id_)->remaining, durability) << "the reply is about another one";
  Reply(id_, 1);
  EXPECT_EQ(StageWorldFind(id_)->remaining, durability - 1);
  EXPECT_FALSE(channel_.isTaken);

  Ask();
  // A reply of -1 means that the entry is gone there: it goes here too, and neither player's score
  // word may change.
  Reply(id_, -1);
  EXPECT_FALSE(StageWorldFind(id_));
  EXPECT_TRUE(StageObjStateGet(*StageTaskGetWork(), id_).isGone);
  EXPECT_EQ(ScoreGetWord12(0), kills[0]);
  EXPECT_EQ(ScoreGetWord12(1), kills[1]);
  EXPECT_TRUE(StageTaskGetWork()->damageQueries.ids.empty());
}

TEST_F(PartnerDamageTest, AsksAgainWithoutAReply) {
  Ask();
  // The question is cleared without an answer. Ten frames stay silent and the eleventh asks again;
  // the second round shows that this repeats.
  for (int time = 0; time < 2; ++time) {
    channel_.question = kNoQuestion;
    RunFrames(10);
    EXPECT_EQ(channel_.question, kNoQuestion) << "too early";
    RunFrame();
    EXPECT_EQ(channel_.question, kAskDamage);
  }
  EXPECT_TRUE(channel_.isTaken);
  // No reply came, so the channel is still taken when the stage's task is killed, and its end has
  // to release it.
  TaskKill(TaskFindById(TaskId::Stage));
  RunFrame();
  EXPECT_FALSE(StageTaskGetWork());
  EXPECT_FALSE(channel_.isTaken) << "nobody else can ask after the stage";
}

TEST_F(PartnerDamageTest, HitsOfThePartnerCountHereToo) {
  // Serves as the hits' stamp and as `since`: a stamp of 1000 is new, 999 is old.
  constexpr uint32_t kLast = 1'000;  // frame that he has told of
  const int32_t durability = StageWorldFind(id_)->remaining;
  const uint32_t kills = ScoreGetWord12(0);
  ASSERT_GT(durability, 5);
  const struct {
    const char* what;
    EntryHit hit, kill;
    // A missile under way holds back a kill that is told alone. With a hit told beside it the kill
    // counts, and the enemy drops to 0, not to durability - 1.
    bool isFollowed;  ///< by a missile of the player
    int32_t remaining;
  } cases[] = {
      {"a hit", {id_, 2, kLast}, {}, false, durability - 2},
      {"of another one", {id_ + 1, 2, kLast}, {id_ + 1, 0, kLast}, false, durability},
      {"told before", {id_, 2, kLast - 1}, {id_, 0, kLast - 1}, false, durability},
      {"nonsense", {id_, -2, kLast}, {}, false, durability},
      {"more than it takes", {id_, INT32_MAX, kLast}, {}, false, 0},
      {"destroyed there", {}, {id_, 0, kLast}, false, 0},
      {"destroyed there, but followed", {}, {id_, 0, kLast}, true, durability},
      {"shot down there, though followed", {id_, 1, kLast}, {id_, 0, kLast}, true, 0},
  };
  for (const auto& [what, hit, kill, isFollowed, remaining] : cases) {
    SCOPED_TRACE(what);
    StageWorldEntry& enemy = *StageWorldFind(id_);
    if (isFollowed) Shoot(kShotMissile, enemy.position + Vec3{0, 2'000, 0});
    // No frame runs between these calls, so the missile can't arrive and spoil the numbers.
    StageHitsTake({.hits = {hit}, .kills = {kill}}, kLast);
    StageEntryDamage(enemy);
    // INT32_MAX damage may leave less than 0, which counts as 0 here. The + makes a plain value of
    // the member, so both arguments of std::max have one type.
    EXPECT_EQ(std::max(+enemy.remaining, 0), remaining);
    // Hits, states, durability and shots are all put back, or one case would leak into the next.
    StageTaskGetWork()->partnersHits.clear();
    StageTaskGetWork()->states.clear();
    enemy.remaining = durability;
    Task22RemoveAll();
  }
  EXPECT_EQ(ScoreGetWord12(0), kills);
}

TEST_F(PartnerDamageTest, ThePartnerIsToldWhatThePlayerHits) {
  const uint32_t now = GameRecordGetFrames();
  // Older stamps and other entries are left out, so hits from before the test don't count.
  const auto told = [this, now](const EntryHits& hits) {
    std::vector<int32_t> found;
    for (const EntryHit& hit : hits) {
      if (hit.entry == id_ && hit.stamp >= now) found.push_back(hit.damage);
    }
    return found;
  };
  std::vector<int32_t> hits;  // the latest first
  for (const int32_t kind : {kShotGun, kShotMissile}) {
    // Enough to survive both shots, so that the difference from 1000 is the damage done.
    StageWorldFind(id_)->remaining = 1'000;
    Shoot(kind, StageWorldFind(id_)->position);
    RunFrame();
    // Put in front because the told list has the latest first: after the second shot the missile's
    // damage stands before the gun's.
    hits.insert(hits.begin(), 1'000 - StageWorldFind(id_)->remaining);
    EXPECT_GT(hits.front(), 0);
    EXPECT_EQ(told(StageHitsTell().hits), hits);
  }
  EXPECT_TRUE(told(StageHitsTell().kills).empty());
  // With 1 left the missile destroys it, and the kill is told with a damage of 0.
  StageWorldFind(id_)->remaining = 1;
  Shoot(kShotMissile, StageWorldFind(id_)->position);
  RunFrame();
  EXPECT_EQ(told(StageHitsTell().kills), std::vector{0});
}

TEST_F(PartnerDamageTest, ThePartnerIsToldOfAWholeSalvo) {
  constexpr int kSalvo = 16;
  const uint32_t now = GameRecordGetFrames();
  // All posts fall into one frame and share its stamp. The 16 fit into the 32 places of each list,
  // and neither hits nor kills may push the others out.
  for (int id = 1; id <= kSalvo; ++id) {
    const StageWorldEntry enemy{.id = id};
    StageEventPost(enemy, 1);
    StageKillPost(enemy);
  }
  const PartnerHits told = StageHitsTell();
  EXPECT_EQ(std::ranges::count(told.hits, now, &EntryHit::stamp), kSalvo);
  EXPECT_EQ(std::ranges::count(told.kills, now, &EntryHit::stamp), kSalvo);
}

}  // namespace
}  // namespace title
