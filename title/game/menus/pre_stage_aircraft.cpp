/*
 * Lets the chosen aircraft glide into view and then sway, with flames and a glow while the player
 * boosts. Update creates the actor when there is none and computes matrix_, which the actor, the
 * flames and Draw share. Moving therefore comes before everything that uses the matrix. Draw only
 * reads what Update has left.
 */
#include "title/game/menus/pre_stage_aircraft.h"

#include <algorithm>
#include <numbers>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/effects/screen_copy.h"
#include "title/engine/input/game_input.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/math.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/player/player.h"
#include "title/game/player/player_tables.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int32_t kActorKinds[] = {1, 3, 2};
constexpr int kFirstLight = 19;

constexpr float kRadians = std::numbers::pi_v<float> / 180;

constexpr float kGlideTime = 1.5f;  ///< seconds
constexpr Vec3 kStart{-9, 2, -30}, kEnd{2.7f, -1.7f, -17.5f};
constexpr Vec3 kAngles{6, 145, -4};  ///< degrees
constexpr float kSideOfPair = 3.3f;  ///< how far from the middle the first of two players is on the left

constexpr Sways kSways{{{0.15f, 76}, {0.25f, 55}, {0.02f, 65}, {0.05f, 95}}};

constexpr uint32_t kFlameModels[] = {kModelPartnersAura, kModelPartnersWake};
constexpr int32_t kFlameLayer = 30;
constexpr float kShortestBoost = 1;  ///< seconds
constexpr float kFullBoost = 30;

constexpr uint32_t kGlowModel = 0x00150026;
constexpr float kGlowAlpha = 0.8f;
constexpr float kGlowTurn = 0.1f;
constexpr float kGlowDepth = -16;
constexpr int kGlowLayer = 31;

}  // namespace

void PreStageAircraft::Update() {
  // Tried again in each frame until there is an actor.
  if (!actor_) Create();
  if (!actor_) return;
  Move();
  ActorUpdate(actor_, {.paramFlags = kActorShown, .worldMatrix = matrix_});
  Boost();
}

void PreStageAircraft::Create() {
  const int32_t aircraft = PlayerGetAircraftChoice(), variant = PlayerGetVariantChoice();
  light_ = kFirstLight + aircraft;
  // A variant past the last one is replaced by 0.
  actor_ = ActorCreate(kActorKinds[aircraft], variant < kVariantCount ? variant : 0, 0, kActorForPlayer, -1);
}

void PreStageAircraft::Move() {
  // If the glide takes 90 frames, each adds 1/90. The limit makes the end exactly 1, which the
  // comparison below relies on.
  progress_ = std::min(progress_ + 1.f / FrameScale(kGlideTime), 1.f);
  if (progress_ == 1) hover_.Step(kSways);
  Vec3 end = kEnd;
  // Of two players the first stands at -3.3, the second at 3.3.
  if (GameStateTestFlag23()) end.x = PlayerGetIndex() ? kSideOfPair : -kSideOfPair;
  matrix_ = hover_.Place(Vec3Lerp(kStart, end, progress_), kAngles * kRadians);
}

void PreStageAircraft::Boost() {
  const bool isAsked = GameInputTestButton(0, kInputSpecial);
  if (isAsked) isBoosting_ = true;
  // A short press still boosts for the shortest time, since releasing the button counts only after
  // that.
  if (!isAsked && boostFrames_ > FrameScale(kShortestBoost)) isBoosting_ = false;
  if (!isBoosting_) {
    boostFrames_ = 0;
    boostStrength_ = 0;
    for (HeldObject& flame : flames_) ObjectRelease(flame);
    return;
  }
  ++boostFrames_;
  for (int i = 0; i < 2; ++i) {
    // A flame that exists follows the aircraft; a missing one is requested again each frame.
    if (flames_[i]) {
      ObjectSetParams(flames_[i], ModelObjectParams{.matrix = matrix_});
    } else {
      flames_[i] = ObjectCreateModelEx(kFlameModels[i], matrix_, 0, kFlameLayer);
    }
  }
  // The glow grows only once the first flame is there, by 1 a frame up to 30.
  if (flames_[0]) boostStrength_ = std::min(boostStrength_ + 1, kFullBoost);
}

void PreStageAircraft::Draw() {
  if (!actor_) return;
  MatrixPushLoad(matrix_);
  LightSelectPushSet(light_);
  SdclPushState(0, matrix_.Translation());
  MatrixSubmit();
  ActorDraw(actor_, 0);
  SdclPopState();
  LightSelectPop();
  if (isBoosting_) {
    MatrixRotateZ(boostStrength_ * kGlowTurn);
    MatrixSubmit();
    const ScreenCopyDrawRecord glow{kGlowModel, kGlowAlpha, boostStrength_, kScreenCopyClockwise};
    RenderSetDrawLayer(kGlowLayer);
    // The record is captured by value because the queue may draw after this function has returned.
    RenderQueueDrawCustom({.draw = [glow] { ScreenCopyDraw(glow); }, .blended = true, .depth = kGlowDepth});
    RenderSetDrawLayer(kDefaultDrawLayer);
  }
  MatrixPop();
}

void PreStageAircraft::Release() {
  ActorDestroy(actor_);
  // With no actor Draw does nothing, and a later Update creates a new one.
  actor_ = nullptr;
}

}  // namespace title
