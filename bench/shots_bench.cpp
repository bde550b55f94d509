#include "bench/frame_share.h"
#include "title/gametasks/shots.h"
#include "title/player/player.h"
#include "title/tasks/task_manager.h"

namespace {

using namespace title;

/// Each that ends is replaced at once.
void FillSky(u32* number) {
  constexpr int kRows = 16;
  const auto side = [&] { return float(*number % kRows - kRows / 2) * 8; };
  do {
    *number += 1;
  } while (Task22Spawn({.frame = int32_t(ShotFrame::Player),
                        .classes = kFirstPlayerShot | kBulletShot,
                        .position = PlayerGetPosition() + Vec3{side(), float(*number / kRows % kRows) * 3, -20},
                        .direction = {0, 0, -1},
                        .scatter = 0.05f}));
}

/// All come round to the player, each with its smoke.
void KeepMissilesFlying(u32* number) {
  constexpr int kMissiles = 128, kColumns = 16;
  int count = 0;
  for (const Task22Record* shot = Task22FindRootByMask(kMissileShot); shot;
       shot = Task22FindChildByMask(*shot, kMissileShot)) {
    ++count;
  }
  for (; count < kMissiles; ++count) {
    *number += 1;
    const Vec3 place{float(*number % kColumns - kColumns / 2) * 20, float(*number / kColumns % 8) * 12, -600};
    Task22Spawn({.flags = 0,  // they hurt nobody
                 .frame = int32_t(ShotFrame::PlayerLoosely),
                 .kind = kShotEnemyMissile,
                 .classes = kEnemyShot | kMissileShot,
                 .position = PlayerGetPosition() + place,
                 .direction = {0, 0, 1},
                 .target = kPlayerTarget,
                 .targetSnap = 0.5f,
                 .depthSlack = 50});
  }
}

const bench::FrameShare kShots{"512 shots over the first stage", 25,
                               [] { TaskCreateTagged<u32>(TaskTag("SHTS"), TaskClass::Stage, {.update = FillSky}); }};
const bench::FrameShare kMissiles{
    "128 missiles with their smoke", 15,
    [] { TaskCreateTagged<u32>(TaskTag("MSLS"), TaskClass::Stage, {.update = KeepMissilesFlying}); }};

}  // namespace
