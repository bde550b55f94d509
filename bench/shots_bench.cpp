/*
 * Loads the first stage with shots, missiles and walking figures. Each benchmark creates tasks of
 * class Stage whose update functions keep the load up: they refill what has ended or move the
 * figures along with the camera. The state of a task, a running number or a Crew, is handed to its
 * function at every update and so lasts from frame to frame.
 */
#include <cstdlib>

#include "bench/frame_share.h"
#include "title/engine/animation/figures.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/weapons/shots.h"

namespace {

using namespace title;

/// Each that ends is replaced at once.
void FillSky(u32* number) {
  constexpr int kRows = 16;
  const auto side = [&] { return float(*number % kRows - kRows / 2) * 8; };
  // Spawns until a spawn fails, which is the sign that there is no more room. The number goes on
  // from the last update, so new shots continue the pattern instead of starting at the same place.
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
  // Counts the missiles that are still flying by following the chain from the first match; with
  // none the count stays 0.
  for (const Task22Record* shot = Task22FindRootByMask(kMissileShot); shot;
       shot = Task22FindChildByMask(*shot, kMissileShot)) {
    ++count;
  }
  // Adds only what is missing: with 120 in flight, 8 are spawned. A spawn that fails is not
  // repeated here, but the next update counts again.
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

struct Crew {
  static constexpr int kCount = 24, kRow = 8;
  Ptr<Task45Element> figures[kCount];

  void Create() {
    constexpr int32_t kKinds = 3, kWalks = 3;
    for (int i = 0; i < kCount; ++i) {
      const int32_t kind = i % kKinds;
      figures[i] = Task45ElementCreate();
      // A figure's resources are loaded before it gets its kind. If a figure or its resources are
      // missing the program ends, as the load would be smaller than the title says.
      if (!figures[i] || !ResourceBankLoadNow(Task45KindGetValue(kind))) std::abort();
      figures[i]->SetKind(kind);
      figures[i]->PlayMotion(kWalks);
      // Looping keeps the figures in motion for as long as the benchmark runs.
      for (Task45Layer& layer : figures[i]->rig.layers) layer.loops = true;
    }
  }
};

/// All that there is room for, in front of the camera.
void WalkBeforeCamera(Crew* crew) {
  // An empty first figure means that the crew is still to be created, which happens at the first
  // update and not when the task is made.
  if (!crew->figures[0]) crew->Create();
  for (int i = 0; i < Crew::kCount; ++i) {
    Matrix place = ViewGetMain().cameraMatrix;
    // Three rows of eight, 12 units ahead. Figure 10 is column 2 of row 1, so its spot is -4, -1,
    // -12.
    const Vec3 spot{float(i % Crew::kRow - Crew::kRow / 2) * 2, float(i / Crew::kRow) * 3 - 4, -12};
    const Vec3 position = place.TransformPoint(spot);
    // Only the translation column is replaced, so the figure keeps the camera's rotation. The
    // position is worked out before, while the matrix still holds the camera's own place.
    for (int axis = 0; axis < 3; ++axis) place[axis][3] = position[axis];
    crew->figures[i]->SetMatrix(place);
  }
}

const bench::FrameShare kShots{"512 shots over the first stage", 25,
                               [] { TaskCreateTagged<u32>(TaskTag("SHTS"), TaskClass::Stage, {.update = FillSky}); }};
const bench::FrameShare kMissiles{
    "128 missiles with their smoke, and 24 figures", 15, [] {
      TaskCreateTagged<u32>(TaskTag("MSLS"), TaskClass::Stage, {.update = KeepMissilesFlying});
      TaskCreateTagged<Crew>(TaskTag("CREW"), TaskClass::Stage, {.update = WalkBeforeCamera});
    }};

}  // namespace
