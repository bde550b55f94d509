/*
 * Ties the player's record to the actor that is drawn for him: PlayerActorsCreate stores the
 * handle that PlayerAttachedUpdate passes on with each update, so it has to run first. The entry
 * step brings him into normal flight, and several other steps do nothing.
 */
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/transform/actor.h"

namespace title {

void PlayerActorsCreate() {
  PlayerRecord& player = PlayerCurrent();
  player.actorHandle =
      ActorCreate(player.actorKind, PlayerVariantWordOf(player.variantChoice), 0, kActorForPlayer, player.index);
}

void PlayerAttachedUpdate(PlayerRecord& player) {
  ActorUpdate(player.actorHandle, {.motionInputA = player.latControl,
                                   .motionInputB = player.vertControl,
                                   .paramFlags = player.flags & kPlayerShown ? uint32_t{kActorShown} : 0,
                                   .speed = player.throttle,
                                   .lift = player.controlThird,
                                   .worldMatrix = player.modelMatrix,
                                   .position = player.drawPosition,
                                   .angles = player.drawAttitude,
                                   .aimLevel = 1});
}
void PlayerEffectDraw(PlayerRecord&) {}

/// From behind the camera.
void PlayerEntryStep(PlayerRecord& player) {
  constexpr int32_t kFrames = 90;
  constexpr float kStart = 40;
  if (player.modeTimer == 0) player.attitude = player.drawAttitude = {};
  player.move = {0, 0, -player.flight.cruiseSpeed};
  player.drawPosition = player.position;
  // Only the drawn place is shifted, against the direction of flight: it starts 40 behind the true
  // one, is 20 behind at timer 45 and less than 1 behind at 89, the last step.
  player.drawPosition.z += kStart * static_cast<float>(kFrames - player.modeTimer) / kFrames;
  if (++player.modeTimer == kFrames) player.mode = PlayerMode::Flies;
}
// Passes on to the next mode at once, in a single step.
void PlayerRecoveryStep(PlayerRecord& player) { player.mode = PlayerMode::FliesIn; }

void PlayerModeUpdate(PlayerRecord&) {}
void PlayerGaugeAdd(float) {}
void PlayerSoundUpdate(PlayerRecord&) {}
void PlayerStageSignalStep(PlayerRecord&) {}

}  // namespace title
