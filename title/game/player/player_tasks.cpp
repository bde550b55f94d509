// The tasks of a flight: one flies the aircraft, one keeps their actors.
#include <span>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor.h"
#include "title/game/player/partner.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

constexpr float kStartGauge = 0.5f;
constexpr int kLightOwner = 4;
constexpr float kAimLayer = 2;

// Each sprite is destroyed first, because the assignment overwrites the pointer to it. It also
// sets `state` to 0, which means that the element still has to be set up. PlayerSetUp gives his
// own elements level 0 and a partner's level 1, so a `hudDrawThreshold` of 1 leaves only the
// partner's.
void ResetElements(std::span<HudElement> elements, int32_t drawLevel) {
  for (HudElement& element : elements) {
    SpriteAnimDestroy(element.sprite);
    element = {.opacity = 1, .drawLevel = drawLevel};
  }
}

void StartFlight(void*) {
  for (PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerSetUp(player);
  }
}

// One pass for one player, his own or a partner's. The order matters: the gate forgets the events
// of the last pass before the other steps run, and the display comes last, when flags, move and
// position are settled.
void FrameStep(PlayerRecord& player) {
  PlayerControlGate(player);
  PlayerAreaParamsUpdate(player);
  PlayerThrottleUpdate(player);
  PlayerModeUpdate(player);
  PlayerMoveStep(player);
  PlayerAimUpdate(player);
  PlayerHitUpdate(player);
  PlayerHitTimersUpdate(player);
  PlayerSoundUpdate(player);
  // kPlayerHidden wins over whatever the steps above did to kPlayerShown.
  if (player.flags & kPlayerHidden) player.flags &= ~kPlayerShown;
  if (player.flags & kPlayerLocal) {
    // The move is cleared before the progress and the anchor are taken from it, so both see a
    // standstill. The position stays as PlayerMoveStep left it.
    if (StageRecGetFlag28()) player.move = {};
    PlayerProgressUpdate(player);
    GameStateSetAnchor(player.move);
    GameStateSetPosition(player.position);
  }
  PlayerHudUpdate(player);
}

// The two partner flags are cleared before the steps, so what is set later belongs to this pass.
// The partner's data are taken in before either player moves, and his `statusBits` are tested only
// after that. PlayerDownStep is for the current player alone.
void UpdateFlight(void*) {
  FlowClearTask31Flags(kPartnerUsesSpecialMode | kPartnerBoosts);
  PlayerRecord &player = PlayerCurrent(), &partner = PlayerPartner();
  if (GameStateTestFlag23()) PlayerPartnerStep(partner, PartnerGetSession(), PartnerGetFlight());
  if (player.statusBits) {
    FrameStep(player);
    PlayerDownStep(player);
  }
  if (partner.statusBits) FrameStep(partner);
}

void DrawFlight(void*) {
  for (const PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerDrawRecord(player);
  }
}

void ReleaseSounds(PlayerRecord& player) {
  for (Ptr<SndRequest>* sound :
       {&player.engineHandle, &player.warningHandle, &player.modeLoopHandle, &player.alarmHandle, &player.fallSound}) {
    SndRelease(*sound);
  }
  // This sound has no handle in the record and is stopped by its name. The test needs
  // kPlayerSpecialMode, so this must run before the flag is cleared, as EndFlight does.
  if (player.flags & kPlayerLocal && player.flags & kPlayerSpecialMode) SndStop(kSoundSpecialModeHeld);
}

// kNoLight replaces the handle, so a second call, say from EndFlight after PlayerRelease, does not
// free a light that has since gone to somebody else.
void FreeLight(PlayerRecord& player) {
  LightFree(kLightOwner, player.lightHandle);
  player.lightHandle = kNoLight;
}

void ReleaseObjects(PlayerRecord& player) {
  for (Ptr<DisplayObject>* object : {&player.shakeObject, &player.modeModelA, &player.modeModelB, &player.modeModelC,
                                     &player.trailEffect, &player.burstEffect}) {
    ObjectRelease(*object);
  }
}

// Goes through both records, whether they play or not. The time scale is reset first, while the
// flag still tells that the special mode was on. Actors and display objects are left to
// ReleaseActors.
void EndFlight(void*) {
  if (PlayerCurrent().flags & kPlayerSpecialMode) TimeScaleSet(1);
  for (PlayerRecord& player : playerRecords) {
    player.heightShift = 0;
    MotionReset(player.motionCursor);
    SpriteAnimDestroy(player.aimSprite);
    for (HudElement& element : player.hudElements) SpriteAnimDestroy(element.sprite);
    for (HudElement& element : player.partnerElements) SpriteAnimDestroy(element.sprite);
    ReleaseSounds(player);
    FreeLight(player);
    player.flags &= ~(kPlayerBoosts | kPlayerSpecialMode);
  }
}

// Only the current player gets his actor here; a partner's is made in UpdateActors once he has a
// status.
void CreateActor(void*) { PlayerActorCreate(PlayerCurrent()); }

void UpdateActors(void*) {
  for (PlayerRecord& player : playerRecords) {
    if (!player.statusBits) continue;
    if (!player.actorHandle) PlayerActorCreate(player);  // of a partner who has just joined
    PlayerAttachedUpdate(player);
  }
}

void DrawModeEffects(void*) {
  for (PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerEffectDraw(player);
  }
}

void ReleaseActors(void*) {
  for (PlayerRecord& player : playerRecords) {
    ActorDestroy(player.actorHandle);
    player.actorHandle = nullptr;
    ReleaseObjects(player);
  }
}

}  // namespace

// The callbacks are given in the order start, update, end, draw. Both tasks get the same run mode,
// so they run or rest together.
void PlayerCreateTasks(uint32_t runMode) {
  TaskRecord* const flight = TaskCreateTagged(TaskTag("PLCT"), 0, TaskClass::Game);
  TaskSetCallbacks(flight, {StartFlight, UpdateFlight, EndFlight, DrawFlight});
  TaskSetRunFlags(flight, runMode);
  TaskRecord* const actor = TaskCreateTagged(TaskTag("PLET"), 0, TaskClass::View);
  TaskSetCallbacks(actor, {CreateActor, UpdateActors, ReleaseActors, DrawModeEffects});
  TaskSetRunFlags(actor, runMode);
}

// The stage set-up comes first, because height and speed are read from `flight` below. A player on
// this machine then gets his display, while a partner is set to follow what his own machine tells.
void PlayerSetUp(PlayerRecord& player) {
  PlayerStageSetup(player);
  player.progressDistance = player.progress = 0;
  player.travelled = {};
  if (GameStateTestFlag22()) PlayerTakePartnersPlace(player, PartnerGetFlight());
  player.position = {0, player.flight.reference, 0};
  // All earlier positions equal the new one, so the first frame shows no jump from where he was
  // before.
  player.previousPosition = player.drawPosition = player.previousDrawPosition = player.position;
  player.attitude = player.drawAttitude = player.controlAngles = {};
  player.moveDelta = {};
  // Forward is towards negative z.
  player.move = {0, 0, -player.flight.cruiseSpeed};
  player.modelMatrix = Matrix::Identity();
  player.gauge = ModeScreenGetKind() == kStageSelect ? 1 : kStartGauge;
  player.gaugeBonus = 0;
  Task4Begin(player.index);
  PlayerInitAimSprite(player);
  if (player.flags & kPlayerLocal) {
    ResetElements(player.hudElements, 0);
    player.gaugePanelScale = 1;
  } else {
    player.flags &= ~kPlayerRumbles;
    player.mode = PlayerMode::Follows;
    PlayerStartFollowing(player);
    ResetElements(player.partnerElements, 1);
    player.sessionStatus = player.sessionStatusPrev = kPartnerAway;
  }
  ScoreRecordReset(player.index);
  player.lightHandle = LightAlloc(kLightOwner);
  // There may be no light left; then he flies without one.
  if (player.lightHandle != kNoLight) LightSetActive(player.lightHandle, true);
}

void PlayerRelease(PlayerRecord& player) {
  ReleaseSounds(player);
  ReleaseObjects(player);
  FreeLight(player);
}

void PlayerInitAimSprite(PlayerRecord& player) {
  SpriteAnimSetup(player.aimSprite, {.flags = kSpritePivotCenter, .layout = kLayoutAim, .layer = kAimLayer});
  player.aimOffset = {};
  player.aimState = 0;
}

}  // namespace title
