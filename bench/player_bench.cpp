#include "bench/frame_share.h"
#include "title/pipeline/lights.h"
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/tasks/task_manager.h"
#include "title/ui2d/sprite_anim.h"

namespace {

using namespace title;

/// A second aircraft beside the player's, with a display of its own, which shows all that it can.
const Static<PlayerRecord> second;

void Start(void*) {
  PlayerRecord& player = *second;
  player = {.index = 1, .statusBits = kStatusPlays, .flags = kPlayerLocal, .position = PlayerGetPosition()};
  PlayerStageSetup(player);
  PlayerInitAimSprite(player);
  for (HudElement& element : player.hudElements) SpriteAnimCreate(element.sprite);
  player.gaugePanelScale = 1;
  player.lightHandle = kNoLight;
  player.mode = PlayerMode::Flies;
  player.actorHandle = PlayerCurrent().actorHandle;
}

void Update(void*) {
  PlayerRecord& player = *second;
  player.gauge = 1;
  player.shield = player.shieldMax / 10;
  PlayerControlGate(player);
  PlayerAreaParamsUpdate(player);
  PlayerThrottleUpdate(player);
  PlayerModeUpdate(player);
  player.flags |= kPlayerControls | kPlayerSpecialMode | kPlayerBoosts;
  PlayerMoveStep(player);
  PlayerAimUpdate(player);
  PlayerHitUpdate(player);
  PlayerHitTimersUpdate(player);
  PlayerSoundUpdate(player);
  PlayerProgressUpdate(player);
  PlayerHudUpdate(player);
  PlayerAttachedUpdate(player);
  player.shakeKind = kEdgeAround;
  player.shakeScale = 1;
}

void Draw(void*) {
  PlayerDrawRecord(*second);
  PlayerEffectDraw(*second);
}

const bench::FrameShare kAircraft{"One of two aircraft with all its display", 2.5, [] {
                                    TaskSetCallbacks(TaskCreateTagged(TaskTag("2NDP"), 0, TaskClass::Game),
                                                     {.init = Start, .update = Update, .draw = Draw});
                                  }};

}  // namespace
