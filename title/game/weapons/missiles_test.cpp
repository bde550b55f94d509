/*
 * Flies shots through a running stage and checks what became of them: what they hit, which target
 * they kept, and what locks, ammunition and scores were left. The fixture brings the title into
 * flight. FindTarget waits for a suitable entry, At builds a missile for it from where the player
 * is at that moment, and Fly runs frames until that missile is done, with an optional callback to
 * disturb the flight.
 */
#include "title/game/weapons/shots.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "title/engine/world/collision.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/saves/profile.h"
#include "title/game/scores/score.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

class MissilesTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
  }

  /// What has become of it. `disturb` is called before each frame.
  Task22Record Fly(const Task22SpawnParams& params, const std::function<void(int frame)>& disturb = {}) {
    const Task22Record* const missile = Task22Spawn(params);
    // A held missile counts as done, too. The limit of 300 frames turns endless flight into a
    // failure rather than a hang.
    const auto flies = [=] { return missile->state & kShotInUse && !(missile->state & kShotIsHeld); };
    for (int frame = 0; frame < 300 && flies(); ++frame) {
      // Runs before the frame, so its changes already act in that frame.
      if (disturb) disturb(frame);
      RunFrame();
      EXPECT_TRUE(std::isfinite(Length(missile->worldPosition)));
    }
    EXPECT_FALSE(flies()) << "for ever";
    return *missile;
  }

  StageWorldEntry& FindTarget() {
    StageWorldEntry* target = nullptr;
    EXPECT_TRUE(RunUntil([&] {
      for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
        const float depth = entry.projected.z;
        if (entry.flags & kEntryHasActor && depth < -150 && depth > -900) target = &entry;
      }
      return target != nullptr;
    }));
    target->remaining = 1'000;  // it is there after a hit, too
    return *target;
  }
  // The direction points to the other side of zero in x than the target and slightly up, so a hit
  // shows that the missile has turned. With a snap of 1, CheckTarget puts a missile that passes
  // its target onto it.
  static Task22SpawnParams At(const StageWorldEntry& target) {
    return {.frame = int32_t(ShotFrame::PlayerLoosely),
            .kind = kShotMissile,
            .classes = kFirstPlayerShot | kMissileShot,
            .position = PlayerGetPosition(),
            .direction = Vec3Normalize({target.position.x > 0 ? -1.f : 1.f, 0.3f, -1}),
            .target = target.id,
            .targetSnap = 1};
  }
};

TEST_F(MissilesTest, OfThePlayerFollowTheirTarget) {
  const StageWorldEntry& target = FindTarget();
  Task22SpawnParams params = At(target);
  // The target is a reference to the live entry, so what it has left is copied before the flight.
  const int32_t durability = target.remaining;
  EXPECT_EQ(Fly(params).hits, kHitEntry);
  EXPECT_LT(target.remaining, durability);
  params.target = kNoTarget;
  EXPECT_FALSE(Fly(params).hits & kHitEntry) << "one without a target goes its own way";
}

TEST_F(MissilesTest, OfASalvoFlyToAllTargetsAndCostNothing) {
  std::vector<int32_t> targets;
  ASSERT_TRUE(RunUntil([&] {
    targets.clear();
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
      if (entry.flags & kEntryHasActor && entry.projected.z < -150) targets.push_back(entry.id);
    }
    return targets.size() >= 3;
  }));
  targets.resize(3);
  // Sets by hand the state that aiming would leave, so the salvo does not depend on the sight. A
  // limit of 1 asks for a single missile per entry, and the time of 100 outlasts the frame.
  for (const int32_t id : targets) {
    StageWorldEntry& entry = *StageWorldFind(id);
    entry.flags |= kEntryAimedAt;
    entry.lockLimit = 1;
    entry.markerTime = 100;
  }
  const int32_t missiles = Task4GetSlot(0, 1)->Current().ammo;
  Task4SetSalvo(0);
  RunFrame();
  std::vector<int32_t> chosen;
  for (const auto* shot = Task22FindRootByMask(kFirstPlayerShot); shot;
       shot = Task22FindChildByMask(*shot, kFirstPlayerShot)) {
    EXPECT_TRUE(shot->flags & kShotInSalvo);
    chosen.push_back(shot->target);
  }
  EXPECT_THAT(chosen, testing::UnorderedElementsAreArray(targets));
  EXPECT_EQ(Task4GetSlot(0, 1)->Current().ammo, missiles);
}

TEST_F(MissilesTest, FollowATargetThatTurns) {
  const StageWorldEntry& target = FindTarget();
  const int32_t id = target.id, durability = target.remaining;
  EXPECT_EQ(Fly(At(target),
                [id](int frame) {
                  const auto time = float(frame);
                  // The fastest sideways movement is 80/12, about 6.7 units a frame, and 30/9,
                  // about 3.3, up and down.
                  StageObjSetOffset(id, {80 * std::sin(time / 12), 30 * std::sin(time / 9), 0});
                })
                .hits,
            kHitEntry);
  EXPECT_LT(target.remaining, durability);
}

TEST_F(MissilesTest, FlyOnWithoutATargetThatIsGone) {
  StageWorldEntry& target = FindTarget();
  const int32_t id = target.id;
  const Task22Record missile = Fly(At(target), [&](int frame) {
    if (frame != 10) return;
    // A second shot, spawned on the target with damage equal to all it has left, destroys it while
    // the first is under way.
    Task22Spawn({.flags = kShotCanHit,
                 .kind = kShotMissile,
                 .classes = kFirstPlayerShot,
                 .position = target.position,
                 .direction = {0, 0, -1}})
        ->damage = target.remaining;
  });
  EXPECT_FALSE(StageWorldFind(id));
  EXPECT_EQ(missile.target, kNoTarget);
  EXPECT_FALSE(missile.hits & kHitEntry);
  // Well past frame 10, so it did not end along with its target.
  EXPECT_GT(missile.age, 30);
}

/// Nobody is cheated of what he has aimed at well.
TEST_F(MissilesTest, CountAsHitsWhenTheirTargetLeavesBeforeThePlayersEyes) {
  const int32_t id = FindTarget().id;
  const uint32_t kills = ScoreGetWord12(0);
  const Task22Record missile = Fly(At(*StageWorldFind(id)), [id](int frame) {
    // Here the entry is retired, not shot down: a missile still homing on it is credited with the
    // hit and the kill.
    if (frame == 10) StageObjRetireById(id);
  });
  EXPECT_FALSE(StageWorldFind(id));
  EXPECT_EQ(missile.hits, kHitEntry);
  EXPECT_EQ(ScoreGetWord12(0), kills + 1);
}

TEST_F(MissilesTest, GiveUpATargetThatFallsBehind) {
  StageWorldEntry& target = FindTarget();
  target.lockLimit = target.lockCount = 1;
  const int32_t id = target.id, durability = target.remaining;
  Task22SpawnParams params = At(target);
  // Below 1, so CheckTarget stops the steering instead of moving the missile onto the target.
  params.targetSnap = 0.8f;
  const Task22Record missile = Fly(params, [id](int frame) {
    // Moves the target by 1000 towards +z, which puts it behind a missile that flies towards -z.
    if (frame >= 10) StageObjSetOffset(id, {0, 0, 1000});
  });
  EXPECT_EQ(missile.target, kNoTarget);
  EXPECT_EQ(target.remaining, durability);
  EXPECT_EQ(target.lockCount, 0) << "it can be locked on to again";
}

TEST_F(MissilesTest, GiveTheirLockBackWhenTheyEnd) {
  StageWorldEntry& target = FindTarget();
  target.lockLimit = target.lockCount = 1;
  ASSERT_TRUE(Task22Spawn(At(target)));
  // Ends the missile before it has flown a frame, so the lock comes back through the removal and
  // not through a hit.
  Task22RemoveAll();
  EXPECT_EQ(target.lockCount, 0);
}

TEST_F(MissilesTest, TheGunIsHeardAsLongAsItFires) {
  ProfileSetSoundSettings({.effects = 20, .music = 0, .speech = 0});
  // Adds up the squared samples of one channel, a measure of loudness. Clearing the stage and
  // waiting 30 frames first leaves less of other sounds in it.
  const auto hear = [this] {
    StageRemoveAllIfRunning();
    RunFrames(30);
    float power = 0;
    const audio::Listener::Sound sound = Listen(30);
    for (const float sample : sound[0]) power += sample * sample;
    return power;
  };
  const float before = hear();
  Hold(SDL_SCANCODE_Z);
  const float firing = hear();
  Hold(SDL_SCANCODE_Z, false);
  const float after = hear();
  EXPECT_GT(firing, 1.8f * before);
  EXPECT_LT(after, 1.5f * before);
}

TEST_F(MissilesTest, AreSlowWhileThePlayerIsInHisSpecialMode) {
  const auto fly = [this](uint32_t classes) {
    const Task22Record* const shot =
        Task22Spawn({.kind = kShotMount, .classes = classes, .position = {0, 500, -900}, .direction = {0, 0, -1}});
    RunFrame();
    // Distance over speed after one frame is the step that the shot was given: half its speed
    // travelled would mean 0.5.
    return +shot->travelled / +shot->speed;
  };
  EXPECT_EQ(fly(kEnemyShot), 1);
  PlayerCurrent().flags |= kPlayerSpecialMode;
  EXPECT_EQ(fly(kEnemyShot), Task22SetGetFloat());
  EXPECT_EQ(fly(kFirstPlayerShot), Task22SetGetPlayerTimeScale());
  EXPECT_LT(Task22SetGetFloat(), Task22SetGetPlayerTimeScale());
}

TEST_F(MissilesTest, OpenAsMinesWhereTheyMeetThePlayer) {
  constexpr float kRange = 60;
  // It starts about 281 units away, well outside its range of 60, so it has to fly before it
  // opens.
  const Task22Record* const mine = Task22Spawn({.flags = kShotCanHit,
                                                .frame = int32_t(ShotFrame::PlayerLoosely),
                                                .kind = kShotPlacedMine,
                                                .classes = kEnemyShot | kMissileShot,
                                                .position = PlayerGetPosition() + Vec3{20, 10, -280},
                                                .direction = {0, 0, 1},
                                                .target = kPlayerTarget,
                                                .targetSnap = 0.5f,
                                                .depthSlack = 50,
                                                .range = kRange,
                                                .openSize = 30});
  // The wait also ends when the shot is gone; the next check tells the two apart.
  EXPECT_TRUE(RunUntil([=] { return mine->state & kShotIsOpen || !(mine->state & kShotInUse); }));
  EXPECT_TRUE(mine->state & kShotIsOpen);
  EXPECT_LT(Length(mine->worldPosition - PlayerGetPosition()), kRange + 2 * mine->size);
  EXPECT_TRUE(mine->marker);
  EXPECT_FALSE(mine->glow);
}

TEST_F(MissilesTest, HitTheRockThatHidesTheirTarget) {
  constexpr float kFar = 200;
  std::optional<Vec3> rock;
  Vec3 start;
  const StageWorldEntry* target = nullptr;
  const auto isBroad = [&] {  // a missile would turn past a pillar
    return std::ranges::all_of(std::array<Vec3, 3>{{{-40, 0, 0}, {40, 0, 0}, {0, 40, 0}}}, [&](const Vec3& aside) {
      return CollideTestSegmentAny(target->position + aside, start + aside);
    });
  };
  ASSERT_TRUE(RunUntil([&] {
    target = &FindTarget();
    // Tries start points 20 apart until one gives a rock that passes the tests below; reset()
    // makes the search go on. When it stops, start still belongs to the rock found.
    for (float side = -600; side <= 600 && !rock; side += 20) {
      start = {side, 15, PlayerGetPosition().z - 20};
      rock = CollideTestSegment(target->position, start);
      if (!rock) continue;
      const Vec3 normal = CollideHitCodeNormal(CollideGetLastHitCode()).value_or(Vec3{});
      // Above 0.6 the face is within about 53 degrees of the line of flight. A missing normal
      // counts as zero and fails.
      const bool isSteep = Dot(normal, Vec3Normalize(start - target->position)) > 0.6f;
      if (!isSteep || Length(target->position - *rock) < kFar || !isBroad()) rock.reset();
    }
    return rock.has_value();
  }));
  Task22SpawnParams params = At(*target);
  params.direction = Vec3Normalize(target->position - start);
  // Starts 30 units short of the rock, on the line to the target.
  params.position = *rock - params.direction * 30;
  const int32_t durability = target->remaining;
  EXPECT_EQ(Fly(params).hits, kHitScenery);
  EXPECT_EQ(target->remaining, durability);
}

TEST_F(MissilesTest, OfEnemiesComeRoundToThePlayer) {
  const Vec3 place = PlayerGetPosition();
  Task22SpawnParams params{.frame = int32_t(ShotFrame::PlayerLoosely),
                           .kind = kShotEnemyMissile,
                           .classes = kEnemyShot | kMissileShot,
                           .position = place + Vec3{60, 40, -280},
                           .direction = Vec3Normalize({0.5f, 0.5f, 1}),
                           .target = kPlayerTarget,
                           .targetSnap = 0.5f,
                           .depthSlack = 50};
  EXPECT_EQ(Fly(params).hits, kHitPlayer);
  // The key goes down from frame 21 on, when the missile is already under way.
  EXPECT_FALSE(Fly(params, [this](int frame) { Hold(SDL_SCANCODE_RIGHT, frame > 20); }).hits & kHitPlayer)
      << "although he swerves";
  Hold(SDL_SCANCODE_RIGHT, false);
  RunFrames(60);
  // Away from the player, who is on its +z side, so CheckPlayer stops the steering.
  params.direction = {0, 0, -1};
  EXPECT_FALSE(Fly(params).hits & kHitPlayer) << "they never turn round";
}

}  // namespace
}  // namespace title
