/*
 * Fires shots into a sample game and runs the tasks frame by frame to check how they fly, hit,
 * open and end. The fixture starts the tasks that shots need, and its helpers build the usual
 * parameters and count shots through the public search functions. Many tests look at a record
 * after its shot has ended, which works because the pool keeps the contents until the slot is used
 * again. Hits are often set by hand with Task22RecordSetFlags, and take effect in the next frame.
 */
#include "title/game/weapons/shots.h"

#include <cmath>
#include <vector>

#include "sample/stages/collisions.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/drawn_quads_test_util.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/saves/profile.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// Ahead is negative z, so flying on lowers z.
constexpr Vec3 kStart{10, 50, -400}, kAhead{0, 0, -1};

// Gives each test a loaded sample game with the shot task running and one frame already done.
class ShotsTest : public SceneTest {
 protected:
  void SetUp() override {
    LoadSampleGame();
    SceneTest::SetUp();
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    Task22Create(0);
    TaskRunFrame();
  }

  // Without a kind it is kShotGun, whose number is 0, and the default flags let it hit targets and
  // scenery.
  static Task22SpawnParams Gun(ShotFrame frame = ShotFrame::World) {
    return {.frame = int32_t(frame), .classes = kFirstPlayerShot, .position = kStart, .direction = kAhead};
  }
  static Task22SpawnParams Missile() {
    return {.kind = kShotEnemyMissile, .classes = kEnemyShot | kMissileShot, .position = kStart, .direction = kAhead};
  }
  static int Count(uint32_t classes) {
    int count = 0;
    // Held records aren't in the list, so shots of which just the effect is left don't count.
    for (auto* shot = Task22FindRootByMask(classes); shot; shot = Task22FindChildByMask(*shot, classes)) ++count;
    return count;
  }
  static bool Flies(const Task22Record* shot) {
    // The count tells that some shot of these classes is listed, not that it is this one; the
    // state bits speak for the record itself.
    return shot->state & kShotInUse && !(shot->state & kShotIsHeld) && Count(shot->classes) > 0;
  }
  static void Run(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
};

TEST_F(ShotsTest, FlyStraightUntilTheirReachEnds) {
  Task22Record* const shot = Task22Spawn(Gun());
  const float speed = shot->speed, reach = shot->reach;
  // Rounded down, so one frame less is surely within reach and one more is surely beyond it: with
  // reach 105 and speed 10 that is 10 frames, 90 after 9 and 110 after 11.
  const int frames = int(reach / speed);
  Run(frames - 1);
  ExpectNear(shot->worldPosition, ToGlm(kStart + kAhead * (speed * float(frames - 1))), 0.1f);
  EXPECT_TRUE(Flies(shot));
  Run(2);
  EXPECT_FALSE(Flies(shot));
}

TEST_F(ShotsTest, MoveAlongWithTheirFrame) {
  const struct {
    ShotFrame frame;
    // The scenery's step of 2 in height shows in none of the cases, and the last two follow it
    // sideways but not in depth.
    Vec3 drift;  ///< beside their own way, once the player has moved by (5, 0, 7) and the scenery by (1, 2, 3)
  } kCases[] = {{ShotFrame::World, {0, 0, 0}},
                {ShotFrame::Player, {5, 0, 7}},
                {ShotFrame::Scenery, {-1, 0, -3}},
                {ShotFrame::Stage, {-1, 0, 0}},
                {ShotFrame::PlayerLoosely, {-1, 0, 0}}};
  BrmvCreateTask(0);
  for (const auto& [frame, drift] : kCases) {
    // Puts player and scenery back, or the moves of the last case would count for this one.
    GameStateReset();
    Task22Record* const shot = Task22Spawn(Gun(frame));
    ExpectNear(shot->worldPosition, ToGlm(kStart));
    // Nothing but the shot moves in this frame, so all frames must give the same place.
    Run(1);
    ExpectNear(shot->worldPosition, ToGlm(kStart + kAhead * shot->speed));
    GameStateSetPosition({5, 0, 7});
    GameStateSetAnchor({1, 2, 3});
    Run(1);
    ExpectNear(shot->worldPosition, ToGlm(kStart + kAhead * (2 * shot->speed) + drift));
    // worldStart has the shift of the frame but not the shot's own flight, so it differs from the
    // last position by the drift alone.
    EXPECT_EQ(shot->worldStart.z, +shot->previousWorldPosition.z + drift.z);
  }
}

TEST_F(ShotsTest, HaveRoomFor512AndAreFoundNewestFirst) {
  // Even places get missiles and odd ones guns, hence 511 and 509 are the two newest of the player
  // and 510 is the newest enemy.
  std::vector<Task22Record*> shots;
  while (Task22Record* const shot = Task22Spawn(shots.size() % 2 ? Gun() : Missile())) shots.push_back(shot);
  EXPECT_EQ(shots.size(), 512u);
  EXPECT_EQ(Task22FindRootByMask(kPlayerShot), shots[511]);
  EXPECT_EQ(Task22FindChildByMask(*shots[511], kPlayerShot), shots[509]);
  EXPECT_EQ(Task22FindRootByMask(kEnemyShot), shots[510]);

  Task22RecordSetFlags(*shots[301], kHitEntry);
  // This one has to survive, so of 256 guns just the one at 301 goes.
  Task22RecordSetFlags(*shots[303], kHitAndGoesOn);
  Run(1);
  EXPECT_EQ(Count(kPlayerShot), 255);
  // The pool is full but for that slot, so the new shot must get the very same record, and the one
  // after it none.
  EXPECT_EQ(Task22Spawn(Gun()), shots[301]);
  EXPECT_FALSE(Task22Spawn(Gun()));
}

TEST_F(ShotsTest, AreNeverLostForTheirEffects) {
  // A slot that an effect failed to give back would be missing from the 512 of the next round.
  for (int i = 0; i < 3; ++i) {
    int count = 0;
    while (Task22Spawn(Missile())) ++count;
    EXPECT_EQ(count, 512) << "round " << i;
    Run(1);
    Task22RemoveAll();
    // The list is empty at once, while the slots stay held until the smoke has gone; the 600
    // frames below leave time for that.
    EXPECT_EQ(Count(kEnemyShot), 0);
    Run(600);
  }

  Task22Record* const missile = Task22Spawn(Missile());
  ASSERT_TRUE(missile && missile->effect);
  EffectStop(missile->effect, false);
  // The effect may take some frames to fade. Its end reaches the shot through
  // Task22RecEffectEnded, which clears the pointer.
  for (int i = 0; i < 100 && missile->effect; ++i) Run(1);
  EXPECT_FALSE(missile->effect);
  EXPECT_TRUE(Flies(missile)) << "it has only lost its smoke";
  Task22RemoveAll();
  // With no effect left to wait for, the slot is freed at once and not held.
  EXPECT_FALSE(missile->state & kShotInUse);
  EXPECT_FALSE(missile->glow);
}

TEST_F(ShotsTest, OfEnemiesHurtMoreAndAreFasterInHarderGames) {
  const int32_t usual = Task22Spawn(Missile())->damage, own = Task22Spawn(Gun())->damage;
  const float speed = Task22Spawn(Missile())->speed;
  const uint32_t level = ProfileGetPlayLevelWord();
  // Rows 0, 2 and 4 of the level table: damage times 0.7, 1 and 1.4, missile speed times 0.85, 1
  // and 1.2.
  for (const auto& [hardness, isLess, isMore] : {std::tuple{0, true, false}, {2, false, false}, {4, false, true}}) {
    ProfileSetPlayLevel(uint32_t(hardness));
    // The task reads the level when it starts, so it has to be created again for each.
    Task22Create(0);
    Run(1);
    EXPECT_EQ(Task22Spawn(Missile())->damage < usual, isLess) << hardness;
    EXPECT_EQ(Task22Spawn(Missile())->damage > usual, isMore) << hardness;
    EXPECT_EQ(Task22Spawn(Missile())->speed < speed, isLess) << hardness;
    EXPECT_EQ(Task22Spawn(Missile())->speed > speed, isMore) << hardness;
    EXPECT_EQ(Task22Spawn(Gun())->damage, own);
  }
  // Puts back the level found at the start, so that it doesn't reach other tests.
  ProfileSetPlayLevel(level);
}

TEST_F(ShotsTest, OpenAsMinesAfterTheirRangeAndBurnForAWhile) {
  Task22Record* const mine = Task22Spawn({.kind = kShotMine,
                                          .classes = kEnemyShot | kMissileShot,
                                          .position = kStart,
                                          .direction = kAhead,
                                          .range = 50,
                                          .openSize = 30});
  const float size = mine->size, speed = mine->speed;
  const auto isOpen = [&] { return (mine->state & kShotIsOpen) != 0; };
  int frames = 0;
  for (; !isOpen() && frames < 100; ++frames) Run(1);
  // The mine opens in the first frame in which it has covered its range: at a speed of 4 that
  // would be the 13th, after 52.
  EXPECT_EQ(frames, std::ceil(50 / speed));
  const Vec3 place = mine->worldPosition;
  Run(100);
  // An open mine stands still, so the place must be exactly the same after 100 frames.
  EXPECT_EQ(mine->worldPosition, place);
  EXPECT_EQ(mine->size, 30);
  EXPECT_GT(mine->size, size);
  Task22RecordSetFlags(*mine, kHitPlayer);
  Run(1);
  // A hit doesn't end a mine as it does a bullet; it burns on and goes by itself later.
  EXPECT_TRUE(Flies(mine));
  Run(300);
  EXPECT_FALSE(Flies(mine));
}

TEST_F(ShotsTest, OpenMinesGoOutOnceTheyHaveHit) {
  const DrawnQuads drawn;
  const auto brightness = [&drawn] {
    // Stays 0 when nothing is drawn, which is what the end of the fade is checked against.
    float brightest = 0;
    for (const DrawnQuad& quad : drawn.Next()) brightest = std::max(brightest, quad.alpha);
    return brightest;
  };
  const struct {
    ShotKind kind;
    float range;
    int framesToGoOut;
  } mines[] = {{kShotMine, 50, 10}, {kShotPlacedMine, 1000, 30}};
  for (const auto& [kind, range, framesToGoOut] : mines) {
    SCOPED_TRACE(kind);
    Task22Record* const mine = Task22Spawn({.kind = kind,
                                            .classes = kEnemyShot | kMissileShot,
                                            .position = kStart,
                                            .direction = kAhead,
                                            .range = range,
                                            .openSize = 30});
    Run(100);
    EXPECT_GT(brightness(), 0.6f);
    Task22RecordSetFlags(*mine, kHitPlayer);
    // Half the time must leave a middling brightness, so a mine that goes dark at once fails as
    // well as one that doesn't fade.
    Run(framesToGoOut / 2);
    const float left = brightness();
    EXPECT_GT(left, 0.2f);
    EXPECT_LT(left, 0.6f);
    Run(framesToGoOut / 2);
    EXPECT_EQ(brightness(), 0);
    // Dark, yet still among the shots: the fade and the end of the record are separate.
    EXPECT_TRUE(Flies(mine));
    // Clears the first mine away, or its quads could count as the brightness of the second.
    Task22RemoveAll();
    Run(2);
  }
}

TEST_F(ShotsTest, HitWhatLiesOnTheirWay) {
  Task22Record* const shot = Task22Spawn(Gun());
  Run(1);
  const Vec3 place = shot->worldPosition;
  EXPECT_TRUE(Task22HitTest(*shot, {place + kAhead * 4, 2}));
  // The sphere lies behind the shot but on the stretch it has just covered, so the whole way of
  // the update is tested and not its end alone.
  EXPECT_TRUE(Task22HitTest(*shot, {place - kAhead * 10, 1})) << "flown through in this update";
  EXPECT_FALSE(Task22HitTest(*shot, {place + Vec3{6, 0, 0}, 2}));
  EXPECT_FALSE(Task22HitTest(*shot, {place - kAhead * 30, 1}));

  // This point is halfway between the origin and the start. A new shot whose last position was
  // left at zero would seem to have flown through it.
  EXPECT_FALSE(Task22HitTest(*Task22Spawn(Gun()), {kStart * 0.5f, 1})) << "on no way to its start";

  Task22SpawnParams harmless = Gun();
  // Takes away kShotCanHit, so that even a sphere around the shot itself isn't hit.
  harmless.flags = 0;
  EXPECT_FALSE(Task22HitTest(*Task22Spawn(harmless), {kStart, 50}));

  Task22Record* const mine =
      Task22Spawn({.kind = kShotMine, .classes = kEnemyShot, .position = kStart, .direction = kAhead, .range = 1});
  EXPECT_TRUE(Task22HitTest(*mine, {kStart, 5}));
  Task22RecordSetFlags(*mine, kHitPlayer);
  Run(1);
  EXPECT_TRUE(Flies(mine));
  // The mine is still there after its hit, but must not do damage a second time.
  EXPECT_FALSE(Task22HitTest(*mine, {mine->worldPosition, 5})) << "hits once";
}

TEST_F(ShotsTest, EndAtTheScenery) {
  CollideSystemInit();
  CollideStageGroupsLoad(0);
  // The collision data comes through the file loader, which has to be idle before a mesh can be
  // added.
  do FileLoaderTick();
  while (FileLoaderActivity());
  ASSERT_TRUE(CollideMeshAdd(sample::kFirstSquareMesh, kCollideScenery, true));
  constexpr float kSquare = 1200, kStep = 20, kHeight = 100;
  Task22SpawnParams params = Gun();
  params.direction = {0, -1, 0};
  float ground = -1;
  // Walks a grid of 60 by 60 points until one has ground below it. One number holds both places:
  // 1220 is the second point of the second row, x and z both -580.
  for (float place = 0; place < kSquare * kSquare / kStep && ground < 0; place += kStep) {
    params.position = {std::fmod(place, kSquare) - kSquare / 2, 0, std::floor(place / kSquare) * kStep - kSquare / 2};
    ground = CollideGroundHeight(params.position + Vec3{0, 1000, 0});
  }
  ASSERT_GE(ground, 0);
  params.position.y = ground + kHeight;

  Task22Record* const shot = Task22Spawn(params);
  // The shot above has its own copy of the parameters, so only the next one becomes a beam.
  params.flags |= kShotIsBeam;
  const Task22Record* const beam = Task22Spawn(params);
  // A beam is cut to length while it is spawned, so no frame has to run first.
  EXPECT_NEAR(beam->reach, kHeight, 0.1f);
  EXPECT_TRUE(beam->meetsScenery);

  Run(4);
  EXPECT_TRUE(Flies(shot));
  // Includes the update after the contact, since a hit is noted in one update and ends the shot in
  // the next.
  Run(3);
  EXPECT_FALSE(Flies(shot));
  EXPECT_TRUE(shot->hits & kHitScenery);
  EXPECT_NEAR(shot->hitPoint.y, ground, 0.1f);
  CollideMeshRemoveOwned();
  CollideStageGroupsRelease(0);
}

}  // namespace
}  // namespace title
