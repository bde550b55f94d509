// What shots have with them: the glow and the smoke of missiles, and the light of open mines.
#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

constexpr float kTipOffsetScale = 4;
constexpr uint32_t kDimmedPart = 3;

bool IsPlayers(const Task22Record& record) { return (record.classes & kPlayerShot) != 0; }

void AttachGlow(Task22Record& record) {
  const ShotModelEntry& entry = ShotModelOf(record);
  uint32_t model = entry.glowModel, part = entry.glowPart;
  // Only a player's shot with the flag gets the glow of its player, and the part is then the model
  // with its two lowest bits set. Other shots keep the glow of their model entry.
  if (record.flags & kShotGlowsByPlayer && IsPlayers(record)) {
    model = record.classes & kFirstPlayerShot ? kModelGlowOfFirstPlayer : kModelGlowOfSecondPlayer;
    part = model | kDimmedPart;
  }
  record.glow = ObjectCreateTypedA(model, part, {.scale = {1, 1, 1}, .level = Task55StateGetBlock().glowLevel});
}

bool FliesWithStage(const Task22Record& record) { return ShotFrame{+record.frame} == ShotFrame::Stage; }

Vec3 TailInModel(const Task22Record& record) {
  const ShotModelEntry& model = ShotModelOf(record);
  // Shots look along -z, so the tail lies at +z: a scale of 2 and a tipLength of 5 give (0, 0,
  // 10).
  return {0, 0, model.scale.z * model.tipLength};
}

/// The smoke of what flies with the stage has its place in the world, otherwise in the shot's frame.
EffectParams SmokeOf(const Task22Record& record) {
  constexpr Vec3 kBackwards{0, 0, 1};
  EffectParams params;
  if (IsPlayers(record)) params.flags = kEffectFixedStep;
  // For the stage, the frame goes onto the stack and the result is in the world. Otherwise the
  // stack starts at identity and the frame travels along in params.matrix; doing both would apply
  // it twice.
  if (FliesWithStage(record)) {
    MatrixPushLoad(record.frameMatrix);
  } else {
    MatrixPushIdentity();
    if (ShotFrame{+record.frame} != ShotFrame::World) params.matrix = record.frameMatrix;
  }
  MatrixMultiply(MatrixPlace(record.localPosition, record.angles));
  MatrixTranslate(TailInModel(record));
  params.position = MatrixGetTranslation();
  if (IsPlayers(record)) {
    params.direction = FliesWithStage(record) ? MatrixTransformVector(kBackwards) : kBackwards;
  }
  // The direction above still needs the top of the stack, so the pop comes last; it balances the
  // push of either branch.
  MatrixPop();
  return params;
}

/// The record stays until the effect has run out.
void AttachEffect(Task22Record& record) {
  if (ShotFrame{+record.frame} != ShotFrame::World) ObjectListSetup(1, record.frameMatrix);
  const EffectKind kind =
      FliesWithStage(record) && IsPlayers(record) ? kEffectMissileSmokeInStage : kEffectMissileSmoke;
  record.effect = EffectCreate(kind, kNoObjectList, SmokeOf(record));
  // The callback gets the record's address, so the record has to outlive the effect. Without an
  // effect it need not linger for one.
  if (!record.effect) return;
  record.state |= kShotLingers;
  EffectSetWords(record.effect, Task22RecEffectEnded, &record);
}

/// How large a glow is, by its distance: it never gets as large as `largest`.
struct GlowSize {
  float largest, near, growth, farGrowth;

  // Grows with distance towards `largest`. With kPlayersGlow, a distance of 0 or less gives a part
  // of 1.4 and a size of about 0.86; 100 gives 2.4 and 1.75; 1000 gives 11.4 and about 2.74.
  // `near` must stay above 1, or the size would start at zero or below.
  float At(float distance) const {
    const float part = distance > 0 ? std::fma(distance, std::fma(distance, farGrowth, growth), near) : near;
    return (1 - 1 / part) * largest;
  }
};
constexpr GlowSize kPlayersGlow{3, 1.4f, 0.01f, 0}, kEnemysGlow{4, 1.4f, 0.012f, 0};

}  // namespace

// Placing comes first, as the smoke is built from the frame matrix, position and angles of the
// record.
void Task22KindInitFlyer(Task22Record& record) {
  Task22RecPlace(record);
  AttachGlow(record);
  AttachEffect(record);
}
void Task22KindInitPlacedDeploy(Task22Record& record) {
  Task22RecPlace(record);
  AttachGlow(record);
}
void Task22KindInitDeploy(Task22Record& record) { AttachGlow(record); }
void Task22KindInitTipOffset(Task22Record& record) { record.tipOffset = RandFloatRange(-1, 1) * kTipOffsetScale; }

Vec3 Task22RecUpdateGlow(Task22Record& record) {
  Vec3 tail = record.localMatrix.TransformPoint(TailInModel(record));
  if (ShotFrame{+record.frame} != ShotFrame::World) tail = record.frameMatrix.TransformPoint(tail);
  // The view looks along -z, so the sign is turned to make distances in front positive.
  const float distance = -ViewGetViewMatrix().TransformPoint(record.worldPosition).z;
  const float size = (IsPlayers(record) ? kPlayersGlow : kEnemysGlow).At(distance);
  ObjectSetParams(record.glow, PlacedModelParams{.position = tail,
                                                 .angles = record.worldAngles,
                                                 .scale = {size, size, size},
                                                 .level = Task55StateGetBlock().glowLevel});
  return tail;
}

void Task22RecUpdateEffect(Task22Record& record) {
  EffectApplyParams(record.effect, SmokeOf(record));
  if (!FliesWithStage(record)) return;
  // Smoke that flies with the stage drifts against the anchor, without its height: (2, 1, -5)
  // gives (-2, 0, 5).
  const Vec3 way = GameStateGetAnchor();
  EffectSetDrift(record.effect, {-way.x, 0, -way.z});
}

void Task22RecSpawnMarker(Task22Record& record) {
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, record.worldPosition);
  record.marker = SpawnCreateWithMatrix(kBurstOfOpenMine, {.matrix = place});
}

void Task22KindDestroyEffect(Task22Record& record) {
  EffectStop(record.effect, false);
  ObjectRelease(record.glow);
  ObjectRelease(record.marker);
}
void Task22KindDestroyLoop(Task22Record& record) {
  ObjectRelease(record.glow);
  ObjectRelease(record.marker);
  // UpdateHum lets go of the hum only when the player is out of range, so a mine that ends near
  // him has to release it here.
  SndRelease(record.loopSound);
}

}  // namespace title
