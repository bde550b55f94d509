// What the enemies of the sample game fire at the player.
#include "sample/encounters.h"
#include "title/game/enemies/entry_shots.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

class EnemyFireTest : public SampleTitle {
 protected:
  /// Of a drone. Without a shot before it: the newest one.
  static Task22Record* Bullet(const Task22Record* before = nullptr) {
    const auto next = [](const Task22Record* shot) {
      return shot ? Task22FindChildByMask(*shot, kEnemyShot) : Task22FindRootByMask(kEnemyShot);
    };
    Task22Record* shot = next(before);
    while (shot && !(shot->classes & kBulletShot && StageObjGetKind(shot->source) == sample::kDrone)) shot = next(shot);
    return shot;
  }
  static Vec3 ToPlayer(const Vec3& from) { return PlayerGetDrawPosition() - from; }
};

TEST_F(EnemyFireTest, DronesFireBurstsAtThePlayer) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  ASSERT_TRUE(RunUntil([] { return Bullet() != nullptr; }));
  const StageWorldEntry* const enemy = StageWorldFind(Bullet()->source);
  ASSERT_TRUE(enemy);
  EXPECT_GT(Dot(Bullet()->worldDirection, -Vec3Normalize(enemy->matrix.Column(2))), 0.99f);

  int shots = 0, frames = 0;
  float nearest = 1000;
  for (; Bullet(); ++frames) {
    for (const Task22Record* shot = Bullet(); shot; shot = Bullet(shot)) {
      nearest = std::min(nearest, Length(ToPlayer(shot->worldPosition)));
      shots += shot->updateCount == 1;
    }
    RunFrame();
  }
  EXPECT_GT(shots, 10);
  EXPECT_LT(nearest, 10);
  EXPECT_GT(frames, 60) << "nobody can dodge them";
}

TEST_F(EnemyFireTest, GunsTurnToThePlayerAndHoldTheirFireWhenHeIsFarAway) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  ASSERT_TRUE(RunUntil([] { return !StageTaskGetWork()->entries.empty(); }));
  StageWorldEntry gun = StageTaskGetWork()->entries.front();
  gun.flags = kEntryHasActor | kEntryArmed | kEntryAimsAtPlayer;
  gun.position = PlayerGetDrawPosition() + Vec3{60, 20, -300};
  gun.matrix = Matrix::Identity();
  for (int axis = 0; axis < 3; ++axis) gun.matrix[axis][3] = gun.position[axis];
  for (const auto& [kind, shotKind] : {std::pair{9, kShotTracker}, {14, kShotTurret}}) {
    SCOPED_TRACE(kind);
    gun.kind = kind;
    gun.shotVariant = 1;
    gun.aimYaw = gun.aimPitch = gun.fireTimer = 0;
    gun.playerDistance = 300;
    for (int i = 0; i < 200; ++i) EntryAttack(gun);
    const Task22Record* const shot = Task22FindRootByMask(kEnemyShot);
    ASSERT_TRUE(shot);
    EXPECT_EQ(shot->kind, shotKind);
    EXPECT_GT(Dot(shot->direction, Vec3Normalize(ToPlayer(shot->position))), 0.99f);
    Task22RemoveAll();
    RunFrame();
  }
  gun.playerDistance = 1001;
  for (int i = 0; i < 20; ++i) EntryAttack(gun);
  EXPECT_FALSE(Task22FindRootByMask(kEnemyShot));
}

TEST_F(EnemyFireTest, ScriptsRunInTime) {
  const EntryScriptRecord script[] = {{kOpShotVariant, 10, 1}, {kOpSwitch, 20},         {99, 20},
                                      {kOpShotVariant, 20, 2}, {kOpShotVariant, 30, 2}, {-1}};
  StageWorldEntry entry{.kind = 10, .script = script};
  const struct {
    float time, delay;
    uint32_t flags;
    int32_t variant;
  } cases[] = {{9, 0, 0, 0},
               {15, 10, 0, 0},
               {10, 0, kEntryArmed, 1},
               {20, 0, kEntryArmed | kEntrySwitched, 2},
               {50, 0, kEntrySwitched, 2},
               {60, 0, kEntrySwitched, 2}};
  for (const auto& [time, delay, flags, variant] : cases) {
    SCOPED_TRACE(time);
    entry.scriptTime = time;
    entry.scriptDelay = delay;
    EntryRunScript(entry);
    EXPECT_EQ(entry.flags, flags);
    EXPECT_EQ(entry.shotVariant, variant);
  }
}

}  // namespace
}  // namespace title
