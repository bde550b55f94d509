// Guns that fire as long as the button is held.
#include "title/gametasks/shots.h"
#include "title/module/demo_run.h"
#include "title/module/weapon_slots.h"
#include "title/player/game_input.h"
#include "title/player/player.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"
#include "title/transform/actor_kinds.h"

namespace title {
namespace {

// Frames from one shot to the next while the button is held: the countdown goes 4, 3, 2, 1, 0 and
// the gun fires at 0.
constexpr int32_t kInterval = 4;

struct GunWork {
  s32 countdown;
  // Set anew in each update, so it is 1 only in the frame of a shot.
  u32 fires;
};

void Fire(int32_t kind, uint32_t classes, ShotFrame frame) {
  const LaunchDesc* const launch = ActorKindGetWord(PlayerGetAircraftParam());
  // Without launch data there is no point to fire from.
  if (!launch) return;
  // Turns the launch point from the aircraft's own space into the world's; the shot flies against
  // the matrix's third column.
  const Matrix& aircraft = PlayerGetModelMatrix();
  Task22Spawn({.frame = int32_t(frame),
               .player = PlayerGetIndex(),
               .kind = kind,
               .classes = kFirstPlayerShot | classes,
               .position = aircraft.TransformPoint(launch->points->position),
               .direction = -Vec3Normalize(aircraft.Column(2))});
}

void GunUpdate(GunWork* work) {
  // Subtracts the comparison's 0 or 1, so the countdown stops at zero.
  work->countdown -= work->countdown > 0;
  work->fires = !work->countdown && PlayerControlsActive() && GameInputTestButton(0, kInputGun);
  if (work->fires) {
    work->countdown = kInterval;
    Fire(GameStateGetStageByte() ? kShotGunFlownThrough : kShotGun, kBulletShot, ShotFrame::Player);
  }
}

}  // namespace

void Task16Start(uint8_t) {}
void Task16RequestEnd(int32_t) {}

void Task4Create(uint32_t runMode) {
  TaskSetRunFlags(TaskCreateById<GunWork>(TaskId::Weapons, TaskClass::Stage, {.update = GunUpdate}), runMode);
}
void Task4Begin(int) {}
// True in one frame of four while the button is held, and only if the gun is among the asked
// slots; false without the task.
bool Task4IsFiring(int, uint32_t slots) {
  const auto* const work = TaskFindWork<GunWork>(TaskId::Weapons);
  return work && work->fires && slots & kGunSlot;
}
void Task4SetSalvo(int) {}
bool Task4PlayerNotify(int, int32_t) { return false; }

}  // namespace title
