/*
 * Runs a camera task that sets the view from the aircraft's position and last move, and supplies
 * the player steps that add up the distance flown and draw the aircraft. The camera and the
 * progress step read the same move, so both show what the flight step last left in the record.
 * Drawing relies on the model matrix already stored there.
 */
#include "title/gametasks/param_task.h"
#include "title/pipeline/render_queue.h"
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/stageobjects/sdcl_shadow.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"
#include "title/transform/actor.h"
#include "title/transform/matrix_stack.h"

namespace title {

/// Follows the aircraft, a little late.
void ParamTaskCreate(uint32_t runMode) {
  TaskRecord* const camera = TaskCreateTagged(TaskTag("CHAS"), 0, TaskClass::Game);
  TaskSetCallbacks(camera, {.init = +[](void*) { ViewSetClipRange(1, 12'000); },
                            .update =
                                +[](void*) {
                                  // The eye sits 24 behind and 3 above the aircraft, less its
                                  // sideways and vertical move. A move of 2 in x puts the eye 2 to
                                  // the other side, while the target stays straight ahead, so the
                                  // view turns into the movement.
                                  const Vec3 place = PlayerGetPosition(), lead = PlayerGetMove();
                                  ViewSetLookAt(place + Vec3{-lead.x, 3 - lead.y, 24}, place + Vec3{0, 2, -60}, 0);
                                }});
  TaskSetRunFlags(camera, runMode);
}
void ParamTaskBlend(int32_t, int32_t, float) {}
void ParamTaskRequestSnap() {}
bool ParamTaskIsRollLinked() { return false; }
void ParamTaskStartShake(CameraShake) {}

void PlayerAreaParamsUpdate(PlayerRecord&) {}
void PlayerHitTimersUpdate(PlayerRecord&) {}
void PlayerProgressUpdate(PlayerRecord& player) {
  player.travelledX += player.move.x;
  player.progressHeight = player.position.y;
  player.travelledZ += player.move.z;
  // Adds 1 at throttle 0, 2 at throttle 1 and nothing at -1, and both fields get the same sum.
  player.progress = player.progressDistance += 1 + player.throttle;
}

void PlayerDrawRecord(const PlayerRecord& player) {
  // Returns before anything is pushed, so the pushes and pops below stay paired.
  if (!(player.flags & kPlayerShown)) return;
  SdclPushMode(0);
  MatrixPushLoad(player.modelMatrix);
  MatrixSubmit();
  ActorDraw(player.actorHandle, 0);
  MatrixPop();
  SdclPopState();
}

}  // namespace title
