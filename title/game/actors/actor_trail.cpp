// The trails that wings leave in the air.
#include <cmath>

#include "title/engine/effects/effect.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

constexpr float kTrailTilt = 0.6f;  // radians
constexpr float kTrailLength = 1, kSceneTrailLength = 3;
constexpr float kForwards = 0.5f;  // cosine of the angle up to which an actor flies forwards

Matrix Translation(const Vec3& offset) {
  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, offset);
  return matrix;
}

// Callback of a trail. Its argument is the address of a slot in the actor, which must stay valid
// as long as the callback is set.
void ForgetEffect(Ptr<DisplayObject>* effect) { *effect = nullptr; }

/// The effect clears its handle when it ends, whoever stops it.
void KeepTrail(Ptr<DisplayObject>& effect, EffectKind kind, const EffectParams& params) {
  // Has to be read before KeepEffect fills the handle, or a new effect would never get its
  // callback.
  const bool isNew = !effect;
  KeepEffect(effect, kind, params);
  if (isNew) EffectSetWords(effect, ForgetEffect, &effect);
}
// Takes the callback away first: the effect may die out after its slot is in use again, and would
// then clear the handle of its successor.
void EndTrail(Ptr<DisplayObject>& effect) {
  EffectSetWords(effect, nullptr, nullptr);
  EndEffect(effect);
}

void ApplyWing(const Actor& actor, int side) {
  const ActorParamBlock& lists = *actor.paramBlock;
  if (!lists.spinPivots) return;
  const bool isBackwards = lists.effectPoints && lists.effectPoints[side].type != 0;
  ActorApplyWing(actor, lists.spinPivots[side], kPartLeftWing + side, isBackwards ? kWingBackwards : kWingForwards);
}

}  // namespace

void ActorTrailUpdate(Actor& actor, const ActorUpdateParams& params) {
  const float length = Task39HasTarget() ? kSceneTrailLength : kTrailLength;
  EffectParams effect{.direction = params.worldMatrix.TransformVector({0, 0, length}),
                      .matrix = Translation(params.position),
                      .flags = HiddenWith(params) | kEffectFixedStep};
  // Without its last column the matrix only turns, so points come out relative to the actor. The
  // effect's own matrix adds the position.
  Matrix turn = params.worldMatrix;
  for (int row = 0; row < 3; ++row) turn[row][3] = 0;
  const bool isTilted = std::abs(params.angles.z) >= kTrailTilt || std::abs(params.angles.x) >= kTrailTilt;

  const std::span points = ListEntries(actor.paramBlock->trailPoints.get(), 2);
  for (size_t side = 0; side < points.size(); ++side) {
    Ptr<DisplayObject>& trail = actor.trailEffects[side];
    // Tilt is needed to start a trail, but not to go on updating one that still exists.
    if (!trail && !isTilted) continue;
    MatrixPushLoad(turn);
    ApplyWing(actor, side);
    effect.position = MatrixTransformPoint(points[side].position);
    MatrixPop();
    KeepTrail(trail, kEffectWingTrail, effect);
    // The handle stays set, so a trail that dies out still follows its wing and no second one is
    // made beside it. ForgetEffect clears the slot at the end.
    if (!isTilted) EffectStop(trail, false);
  }
  EndTrail(actor.trailEffects[2]);  // one of ActorFacingEffectsUpdate
}

void ActorFacingEffectsUpdate(Actor& actor, const ActorUpdateParams& params) {
  const Matrix& world = params.worldMatrix;
  const Vec3& origin = params.playerPosition;
  EffectParams effect{.matrix = Translation(origin), .flags = HiddenWith(params)};
  const float forwards = Dot(Vec3Normalize(params.positionChange), Vec3Normalize(-world.Column(2)));

  const std::span points = ListEntries(actor.paramBlock->trailPoints.get(), std::size(actor.trailEffects));
  for (size_t i = 0; i < points.size(); ++i) {
    // Here the handle is dropped at once, so turning forwards again makes a new effect. The limit
    // of 0.5 is 60 degrees between movement and nose.
    if (forwards < kForwards) {
      EndTrail(actor.trailEffects[i]);
    } else {
      // Relative to the player, whose position is in the effect's matrix: a point at x = 10 with
      // the player at x = 8 gives 2.
      effect.position = world.TransformPoint(points[i].position) - origin;
      KeepTrail(actor.trailEffects[i], kEffectWingMist, effect);
    }
  }
}

}  // namespace title
