// What the enemies of the sample game fire at the player.
#include <bit>

#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_shots.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/saves/options_record.h"
#include "title/game/saves/profile.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

class EnemyFireTest : public SampleTitle {
 protected:
  /// Of a drone. Without a shot before it: the newest one.
  static Task22Record* Bullet(const Task22Record* before = nullptr) {
    // Goes from one record of kEnemyShot to the next, starting at the root when there is no shot
    // before it. The loop below skips what isn't a bullet or has another source than a drone, and
    // ends with null.
    const auto next = [](const Task22Record* shot) {
      return shot ? Task22FindChildByMask(*shot, kEnemyShot) : Task22FindRootByMask(kEnemyShot);
    };
    Task22Record* shot = next(before);
    while (shot && !(shot->classes & kBulletShot && StageObjGetKind(shot->source) == kDrone)) shot = next(shot);
    return shot;
  }
  static Vec3 ToPlayer(const Vec3& from) { return PlayerGetDrawPosition() - from; }
  /// Like one that has come, but ahead of the player.
  StageWorldEntry MakeEnemy(EntryKind kind) {
    const auto find = [=] {
      return std::ranges::find(StageTaskGetWork()->entries, kind, [](const auto& entry) { return +entry.kind; });
    };
    EXPECT_TRUE(ReachStep(kStepPlay));
    EXPECT_TRUE(RunUntil([&] { return find() != StageTaskGetWork()->entries.end(); }));
    // Works on a copy, so that what the tests change doesn't reach the entry in the stage. Its
    // flags are replaced, and each test adds those it needs.
    StageWorldEntry enemy = *find();
    enemy.flags = kEntryHasActor;
    enemy.position = PlayerGetDrawPosition() + Vec3{60, 20, -300};
    enemy.playerDistance = 300;
    enemy.matrix = Matrix::Identity();
    // The position also has to go into the fourth column of the matrix, which is the identity up
    // to here.
    for (int axis = 0; axis < 3; ++axis) enemy.matrix[axis][3] = enemy.position[axis];
    // Clears the shots already in flight, so that a shot found later comes from the copy.
    Task22RemoveAll();
    return enemy;
  }
};

TEST_F(EnemyFireTest, DronesFireBurstsAtThePlayer) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  ASSERT_TRUE(RunUntil([] { return Bullet() != nullptr; }));
  const StageWorldEntry* const enemy = StageWorldFind(Bullet()->source);
  ASSERT_TRUE(enemy);
  // An entry faces against the third column of its matrix. A product above 0.99 means that the
  // bullet is within about 8 degrees of that.
  EXPECT_GT(Dot(Bullet()->worldDirection, -Vec3Normalize(enemy->matrix.Column(2))), 0.99f);

  int shots = 0, frames = 0;
  float nearest = 1000;
  // Runs until no bullet of a drone is left, so frames covers the whole time that they are in the
  // air.
  for (; Bullet(); ++frames) {
    for (const Task22Record* shot = Bullet(); shot; shot = Bullet(shot)) {
      nearest = std::min(nearest, Length(ToPlayer(shot->worldPosition)));
      // A bullet is looked at once a frame, so counting it when updateCount is 1 counts it once,
      // however long it flies.
      shots += shot->updateCount == 1;
    }
    RunFrame();
  }
  EXPECT_GT(shots, 10);
  EXPECT_LT(nearest, 10);
  EXPECT_GT(frames, 60) << "nobody can dodge them";
}

TEST_F(EnemyFireTest, GunsTurnToThePlayerAndHoldTheirFireWhenHeIsFarAway) {
  StageWorldEntry gun = MakeEnemy(kDrone);
  gun.flags |= kEntryArmed | kEntryAimsAtPlayer;
  for (const auto& [kind, shotKind] : {std::pair{kCourier, kShotTracker}, {kPatrolBoat, kShotTurret}}) {
    SCOPED_TRACE(kind);
    gun.kind = kind;
    gun.shotVariant = 1;
    // Each kind starts from the same aim and with no wait left over from the one before.
    gun.aimYaw = gun.aimPitch = gun.fireTimer = 0;
    // Enough calls for the gun to turn and then fire. No frame runs in between, so the player
    // stays where he is.
    for (int i = 0; i < 200; ++i) EntryAttack(gun);
    const Task22Record* const shot = Task22FindRootByMask(kEnemyShot);
    ASSERT_TRUE(shot);
    EXPECT_EQ(shot->kind, shotKind);
    EXPECT_GT(Dot(shot->direction, Vec3Normalize(ToPlayer(shot->position))), 0.99f);
    Task22RemoveAll();
    RunFrame();
  }
  const EntryScriptRecord script[] = {{kOpSwitch, 10}, {-1}};
  gun.script = script;
  // Out of range: the script time goes up to 20, past the 10 of the record, and yet neither a shot
  // nor the switch may come.
  gun.playerDistance = 1001;
  for (int i = 0; i < 20; ++i) {
    gun.scriptTime += 1;
    EntryAttack(gun);
    EntryRunScript(gun);
  }
  EXPECT_FALSE(Task22FindRootByMask(kEnemyShot));
  EXPECT_FALSE(gun.flags & kEntrySwitched) << "its script doesn't wait for him";
  gun.playerDistance = 300;
  // The time is now 32. The record at 10 runs if no more than 22 of it were held back while the
  // player was far away.
  gun.scriptTime += 12;
  EntryRunScript(gun);
  EXPECT_TRUE(gun.flags & kEntrySwitched);
}

TEST_F(EnemyFireTest, BeamsFindThePlayerOnceTheyHaveTurnedToHim) {
  StageWorldEntry ship = MakeEnemy(kDrone);
  ship.kind = kSentinel;
  // The case without aiming must come first, because the flag is added to the ship and stays
  // there.
  for (const bool aims : {false, true}) {
    if (aims) ship.flags |= kEntryAimsAtPlayer;
    PlayerSetFlag15(false);
    for (int i = 0; i < 200; ++i) EntryAttack(ship);
    EXPECT_EQ(PlayerGetFlag15(), aims);
  }
}

TEST_F(EnemyFireTest, AllButFlaresAndLampsFireWhatTheyHave) {
  StageWorldEntry enemy = MakeEnemy(kDrone);
  enemy.flags |= kEntryArmed;
  for (const auto& [kind, fires] :
       {std::pair{kScout, true}, {kAce, true}, {kDrone, true}, {kEscort, true}, {kFlare, false}, {kAlarmLamp, false}}) {
    enemy.kind = kind;
    // A timer left by the kind before could hold back the shot and make this one look unarmed.
    enemy.fireTimer = 0;
    EntryAttack(enemy);
    EXPECT_EQ(Task22FindRootByMask(kEnemyShot) != nullptr, fires) << kind;
    Task22RemoveAll();
  }
}

TEST_F(EnemyFireTest, ScriptsFireWhatTheLevelAndTheOptionsAllow) {
  StageWorldEntry enemy = MakeEnemy(kDrone);
  constexpr uint32_t kAnyLevel = 0, kFromNormalOn = 0x40000;
  constexpr int32_t kNone = -1;
  // With the option at 2 the mine is held back but not the missile, at 3 the missile is, and 1
  // still lets the mine go. The placed mine keeps 250 and 15, although the script sets 60 and 22.
  const struct {
    EntryOpcode command;
    uint32_t wantedLevel;
    int level, forbidden;  ///< the difficulty, and the option that forbids shots
    int32_t kind;
    float range, size;
  } cases[] = {
      {kOpFireMissile, kAnyLevel, 0, 0, kShotEnemyMissile, 0, 0},
      {kOpFireMissile, kFromNormalOn, 0, 0, kNone, 0, 0},
      {kOpFireMissile, kFromNormalOn, 2, 0, kShotEnemyMissile, 0, 0},
      {kOpFireMine, kAnyLevel, 0, 0, kShotMine, 60, 22},
      {kOpFirePlacedMine, kAnyLevel, 0, 0, kShotPlacedMine, 250, 15},
      {kOpFireMine, kAnyLevel, 0, 1, kShotMine, 60, 22},
      {kOpFireMine, kAnyLevel, 0, 2, kNone, 0, 0},
      {kOpFireMissile, kAnyLevel, 0, 2, kShotEnemyMissile, 0, 0},
      {kOpFireMissile, kAnyLevel, 0, 3, kNone, 0, 0},
  };
  // Kept so that the level can be set again after the last case.
  const uint32_t level = ProfileGetPlayLevelWord();
  OptionsRecord options = OptGetRecord();
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    ProfileSetPlayLevel(uint32_t(each.level));
    options.options[9] = uint8_t(each.forbidden);
    OptSetRecord(options);
    // Range and size travel as the bits of a float in an integer field. They stand before the
    // shot, as records of the same time run in order, and -1 ends the script.
    const EntryScriptRecord script[] = {{kOpMineRange, 0, std::bit_cast<uint32_t>(60.f)},
                                        {kOpMineSize, 0, std::bit_cast<uint32_t>(22.f)},
                                        {each.command, 0, each.wantedLevel},
                                        {-1}};
    enemy.script = script;
    EntryRunScript(enemy);
    const Task22Record* const shot = Task22FindRootByMask(kEnemyShot);
    // Without a shot the values become kNone, 0 and 0, so cases that fire and cases that don't are
    // compared in the same way.
    const auto [kind, range, size] =
        shot ? std::tuple(+shot->kind, +shot->range, +shot->openSize) : std::tuple(kNone, 0.f, 0.f);
    EXPECT_EQ(kind, each.kind);
    EXPECT_EQ(range, each.range);
    EXPECT_EQ(size, each.size);
    Task22RemoveAll();
  }
  options.options[9] = 0;
  OptSetRecord(options);
  ProfileSetPlayLevel(level);
}

TEST_F(EnemyFireTest, ShipsAndTowersHaveMissilesOfTheirOwn) {
  StageWorldEntry enemy = MakeEnemy(kDrone);
  const EntryScriptRecord script[] = {{kOpFireMissile, 0}, {-1}};
  for (const auto& [kind, missile] : {std::pair{kDrone, kShotEnemyMissile},
                                      {kWarship, kShotEnemyMissile},
                                      {kMissileShip, kShotShipMissile},
                                      {kFlagship, kShotShipMissile},
                                      {kCliffGun, kShotShipMissile},
                                      {kMissileTower, kShotShipMissile}}) {
    enemy.kind = kind;
    // The script is set afresh for each kind, as an entry keeps its place in the script between
    // calls.
    enemy.script = script;
    EntryRunScript(enemy);
    const Task22Record* const shot = Task22FindRootByMask(kEnemyShot);
    ASSERT_TRUE(shot) << kind;
    EXPECT_EQ(shot->kind, missile) << kind;
    Task22RemoveAll();
  }
}

TEST_F(EnemyFireTest, ScriptsRunInTime) {
  // The record with 99 must change neither flags nor variant, and must not stop the one after it,
  // which has the same time.
  const EntryScriptRecord script[] = {{kOpShotVariant, 10, 1}, {kOpSwitch, 20},         {99, 20},
                                      {kOpShotVariant, 20, 2}, {kOpShotVariant, 30, 2}, {-1}};
  StageWorldEntry entry{.kind = 10, .script = script};
  // The cases build on each other, since one entry goes through them all. A time of 15 with a
  // delay of 10 counts as 5, so nothing runs yet. At 20 the variant becomes 2, and by 50 the
  // second record with 2 has taken kEntryArmed away.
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
