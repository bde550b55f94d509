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

const bench::FrameShare kShots{"512 shots over the first stage", 25,
                               [] { TaskCreateTagged<u32>(TaskTag("SHTS"), TaskClass::Stage, {.update = FillSky}); }};

}  // namespace
