// What is seen of the aircraft: its actor, and what surrounds it at full throttle and in the special mode.
#include <algorithm>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/screen_copy.h"
#include "title/engine/math/matrix.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/actors/actor_places.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

// Full boost builds up in 20 frames and takes 40 to die away.
constexpr float kBoostStep = 0.05f, kBoostBackStep = 0.025f;
constexpr float kSideways = -0.3f;    ///< where the normal of what it touches points
constexpr float kShadowHeight = 120;  ///< of the first stage, up to which there is one

// The special mode.
constexpr uint32_t kRingModel = 0x150014, kPartnersRingModel = 0x150026;
constexpr int kRingLayer = 31, kModelLayer = kRingLayer - 1;
constexpr float kAuraLevel = 1, kVeilLevel = 0.5f;
constexpr float kVeilDepth = -10;
// The growth goes with the square of the time: 1.9 at a mode time of 30, and the limit of 4 at
// about 55.
constexpr float kRingGrowth = 0.001f, kLargestRing = 4;
constexpr float kRingDepth = 10;  ///< by which it is sorted

// The sideways part of the surface normal decides: -0.5 means the right wing, 0.4 the left, and
// from -0.3 to 0 it is the body. Without a collision the normal isn't looked at.
int32_t TouchedPart(const PlayerRecord& player) {
  if (!(player.flags & kPlayerCollided)) return kPartTouchedBody;
  const float aside = player.surfaceNormal.x;
  return aside < kSideways ? kPartTouchedRightWing : aside > 0 ? kPartTouchedLeftWing : kPartTouchedBody;
}

// Translates the player's flags into those of the actor one by one, as the two sets have bits of
// their own. The launch flag has no counterpart in the table and comes from asking whether the gun
// slot fires.
uint32_t ParamFlags(const PlayerRecord& player) {
  constexpr std::pair<PlayerFlag, ActorParamFlag> kFlags[] = {{kPlayerShown, kActorShown},
                                                              {kPlayerHitTaken, kActorHit},
                                                              {kPlayerCollided, kActorTouched},
                                                              {kPlayerBoosts, kActorBoosts},
                                                              {kPlayerBodyHit, kActorBodyHit}};
  uint32_t flags = Task4IsFiring(player.index, kGunSlot) ? uint32_t{kActorLaunch} : 0;
  for (const auto& [playerFlag, actorFlag] : kFlags) {
    if (player.flags & playerFlag) flags |= actorFlag;
  }
  return flags;
}

/// How large the shadow is, which only the first stage has.
float ShadowScale(const PlayerRecord& player) {
  // The shadow has its full size at the floor and vanishes at kShadowHeight. With a floor of 20
  // and a height of 70 it is 1 - 50/100 = 0.5.
  const float height = player.position.y, floor = player.flight.floor;
  if (GameStateGetStage() != kOpeningStage || height > kShadowHeight) return 0;
  return 1 - (height - floor) / (kShadowHeight - floor);
}

// Settles all three actor flags anew in each update, so nothing lingers from the frame before.
// They are first set together and then the unwanted ones are cleared; the other way round, the
// setting would undo the clearing.
void SwitchEffects(const PlayerRecord& player) {
  const bool showsResult = ModeScreenGetKind() == kStageSelect && StageRecResultActive();
  uint32_t off = 0;
  if (player.flags & kPlayerCollided) off |= kActorTrails;
  if (player.mode == PlayerMode::FliesIn || showsResult) off |= kActorViewEffects;
  ActorSetFlags(player.actorHandle, kActorTrails | kActorViewEffects | kActorAtRest);
  // For the local player kActorAtRest is cleared; any other player's actor keeps it.
  if (player.flags & kPlayerLocal) off |= kActorAtRest;
  ActorClearFlags(player.actorHandle, off);
}

void UpdateActor(PlayerRecord& player) {
  const bool boosts = player.flags & kPlayerBoosts;
  // The clamp catches the last step in either direction and keeps the blend between 0 and 1.
  player.boostBlend = std::clamp(player.boostBlend + (boosts ? kBoostStep : -kBoostBackStep), 0.f, 1.f);
  SwitchEffects(player);
  // Hands the actor the player's state for this frame, which is why the blend is worked out first.
  // The shield goes in as a share of its maximum: 30 of 120 gives 0.25.
  ActorUpdate(player.actorHandle, {.motionInputA = player.latControl,
                                   .motionInputB = player.vertControl,
                                   .paramFlags = ParamFlags(player),
                                   .motionMode = player.rollState == RollState::Rolls,
                                   .motionInputC = player.rollTargetRate,
                                   .motionInputD = player.rollProgress,
                                   .speed = player.throttle,
                                   .lift = player.controlThird,
                                   .motionInputE = player.boostBlend,
                                   .worldMatrix = player.modelMatrix,
                                   .position = player.drawPosition,
                                   .angles = player.drawAttitude,
                                   .extraScale = ShadowScale(player),
                                   .attachVariant = player.hitSource,
                                   .aimPoint = player.hitPosition,
                                   .aimLevel = static_cast<float>(player.shield) / static_cast<float>(player.shieldMax),
                                   .launchKind = GameStateGetStageByte() ? kShotGunFlownThrough : kShotGun,
                                   .contactSurface = player.contactSurface,
                                   .activePartType = TouchedPart(player)});
}

/// It stays with the aircraft.
void UpdateShockWave(PlayerRecord& player) {
  const bool isSpecial = player.flags & kPlayerSpecialMode;
  // There is one wave at a time. While it lasts, a new start is passed over, and the wave gets the
  // aircraft's matrix again in each update. It goes when the special mode begins or when flag 29
  // shows on the object. The special mode also keeps a new one from starting.
  if (player.shakeObject) {
    if (isSpecial || ObjectTestFlag29(player.shakeObject)) {
      ObjectRelease(player.shakeObject);
    } else {
      ObjectSetParams(player.shakeObject, OneShotModelParams{player.modelMatrix});
    }
  } else if (!isSpecial && player.flags & kPlayerShakeStarts) {
    player.shakeObject = ObjectCreateKind6(player.modelMatrix);
    player.shakeObjectTime = 0;
    SndPlay(kSoundShockWave);
  }
}

/// The game's time is slow, but not theirs.
void KeepModel(Ptr<DisplayObject>& object, uint32_t model, const Matrix& matrix, std::optional<float> level = {}) {
  // Creates the model in the first frame of the mode and afterwards only moves it. This relies on
  // ObjectRelease emptying the pointer, or the next special mode would go on with a released
  // object.
  if (!object) object = ObjectCreateModelEx(model, matrix, kModelObjectFixedSpeed, kModelLayer);
  ObjectSetParams(object, ModelObjectParams{.matrix = matrix, .level = level});
}

// Outside the special mode the models are released and the level and offset put back to their
// starting values, so that each new mode begins its rise from there. Within it, this builds the
// models and moves on the values that PlayerEffectDraw reads.
void UpdateModeEffect(PlayerRecord& player) {
  const FlightParams& flight = player.flight;
  if (!(player.flags & kPlayerSpecialMode)) {
    for (Ptr<DisplayObject>* object : {&player.modeModelA, &player.modeModelB, &player.modeModelC}) {
      ObjectRelease(*object);
    }
    player.modeEffectLevel = flight.modeEffectLevelStart;
    player.modeEffectOffset = flight.modeEffectOffsetStart;
    return;
  }
  if (player.flags & kPlayerLocal) {
    KeepModel(player.modeModelA, kModelSpecialModeAura, player.modelMatrix, kAuraLevel);
    KeepModel(player.modeModelB, kModelSpecialModeStreaks, player.modelMatrix);
    // A copy of the camera's matrix, so that shifting the veil in front of the camera leaves the
    // view itself alone.
    Matrix veil = ViewGetMain().cameraMatrix;
    MatrixApplyTranslate(veil, {0, 0, kVeilDepth});
    KeepModel(player.modeModelC, kModelSpecialModeVeil, veil, kVeilLevel);
    // Set for the local player only; the branch for others leaves the scale as it is.
    player.modeEffectScale = std::min(kRingGrowth * player.modeTime * player.modeTime + 1, kLargestRing);
  } else {
    KeepModel(player.modeModelA, kModelPartnersAura, player.modelMatrix);
    KeepModel(player.modeModelB, kModelPartnersWake, player.modelMatrix);
  }
  // Both values climb by one step an update and stop at their maximum. The plus signs turn the
  // limits into plain numbers, as std::min needs two arguments of one type.
  player.modeEffectLevel = std::min(player.modeEffectLevel + flight.modeEffectLevelStep, +flight.modeEffectLevelMax);
  player.modeEffectOffset =
      std::min(player.modeEffectOffset + flight.modeEffectOffsetStep, +flight.modeEffectOffsetMax);
}

}  // namespace

// Has to run before the first PlayerAttachedUpdate, which uses the handle without testing it.
void PlayerActorCreate(PlayerRecord& player) {
  player.actorHandle =
      ActorCreate(player.actorKind, PlayerVariantWordOf(player.variantChoice), 0, kActorForPlayer, player.index);
  player.puffTimer = 0;
}

// All three steps read the player's model matrix, so it must be set for the frame before this is
// called; otherwise the actor, the wave and the models trail behind the aircraft.
void PlayerAttachedUpdate(PlayerRecord& player) {
  UpdateActor(player);
  UpdateShockWave(player);
  UpdateModeEffect(player);
}

// Draws the ring of the special mode around the aircraft, with the scale, level and offset that
// the update left. Outside the mode nothing is drawn and the matrix stack isn't touched.
void PlayerEffectDraw(PlayerRecord& player) {
  if (!(player.flags & kPlayerSpecialMode)) return;
  const bool isLocal = player.flags & kPlayerLocal;
  const float size = player.modeEffectScale;
  MatrixPushIdentity();
  // Only the local player's ring is shifted by the growing offset; a partner's stays with his
  // aircraft.
  if (isLocal) MatrixTranslate({0, 0, player.modeEffectOffset});
  MatrixMultiply(player.modelMatrix);
  // The angle follows from the mode's time and isn't added up, so drawing twice in a frame doesn't
  // turn the ring further.
  MatrixRotateZ(-player.modeTime * player.flight.modeSpinRate);
  MatrixScale({size, size, size});
  MatrixSubmit();
  RenderSetDrawLayer(kRingLayer);
  const ScreenCopyDrawRecord ring{
      .model = isLocal ? kRingModel : kPartnersRingModel, .alpha = 1, .strength = player.modeEffectLevel};
  // The record is captured by value, because the queue may call the lambda after this function has
  // returned.
  RenderQueueDrawCustom({.draw = [ring] { ScreenCopyDraw(ring); }, .blended = true, .depth = kRingDepth});
  RenderSetDrawLayer(kDefaultDrawLayer);
  MatrixPop();
}

}  // namespace title
