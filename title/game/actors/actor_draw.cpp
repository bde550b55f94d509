// Draws an actor with all its parts. One that is far away has a simpler model.
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_beam.h"
#include "title/game/actors/actor_motion.h"
#include "title/game/actors/actor_places.h"

namespace title {
namespace {

constexpr int32_t kFacingLevel = 3;
constexpr float kRightAngle = 1.5707964f;

/// Models beside the actor's own: see ActorExtra.
enum ExtraModel : int32_t {
  kGlowFromSide = 0x15001D,
  kGlowFromFront,
  kRotorHub = 0x150028,
  kRotorFromSide,
  kRotorDisc,
  kRotorGlow,
};

// The two special values are resolved in turn: by size first, then the actor's own level, which
// may itself be unset and then means 0. Level 3 is a model that has to face the camera, so an
// actor that may not do that, or has no such model, gets level 2 instead.
int32_t ResolveLevel(const Actor& actor, int32_t level) {
  if (level == kActorLevelBySize) level = ActorKindDetailLevel(actor.kind, actor.position).level;
  if (level == kActorOwnLevel) level = actor.detailLevel;
  if (level == kActorOwnLevel) return 0;
  const bool mayFaceCamera =
      (actor.flags & kActorFacesCamera) && actor.modelSet && actor.modelSet->levels[kFacingLevel];
  return level == kFacingLevel && !mayFaceCamera ? 2 : level;
}

/// Turns the top of the matrix stack; its place and size stay.
void FaceCamera(float roll) {
  // Position and scale are read back from this copy, since the steps below replace the rotation
  // part of the matrix.
  const Matrix place = MatrixStore();
  Vec3 angles{};
  VecToAngles(place.Translation() - ViewGetPosition(), &angles);
  MatrixResetRotation();
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
  MatrixRotateZ(roll);
  MatrixScale(MatrixGetScale(place));
}

// Without a pose from its owner, the actor's slots are cleared and worked out anew at each draw;
// posed slots are left as they are. The frame goes in last because the clearing would wipe it.
void SetPartSlots(Actor& actor) {
  if (!(actor.flags & kActorPosed)) {
    std::fill(std::begin(actor.partSlots), std::end(actor.partSlots), ActorPartSlot{});
    ActorPoseParts(actor);
  }
  ActorPartSlot& animated = actor.partSlots[kPartAnimated];
  animated.slotFlags |= kPartHasFrame;
  animated.frame = actor.partFrame;
}

// Opacity is tested first, so a translucent node shows its single model even when it has frames.
void DrawNode(const ActorModelNode& node, float opacity, float frame) {
  if (opacity < 1) {
    RenderDrawModelByIdAlpha(node.model, false, opacity);
  } else if (node.frames) {
    RenderDrawDisplayObject({node.frames->models.get(), static_cast<size_t>(node.frames->count)}, frame);
  } else {
    RenderDrawModelById(node.model);
  }
}

// Walks the flat list as a tree with one matrix push per node. For nodes A, B, C with pops 0, 1,
// 2, B and C are both children of A: the depth goes 1, 2, back to 1, 2, and then to 0.
void ActorDrawNodeList(const ActorModelNode* nodes, const ActorPartSlot* slots, float opacity) {
  int32_t depth = 0;
  int32_t hiddenDepth = 0;  // levels of the tree that hang on a hidden part, with it
  for (const ActorModelNode& node : ListEntries(nodes)) {
    const bool isPart = node.part >= 0 && node.part < kActorPartCount;
    const ActorPartSlot* slot = slots && isPart ? &slots[node.part] : nullptr;
    MatrixPush();
    ++depth;
    if (node.part != kPartBounds) ActorApplyNode(node);
    if (slot) ActorApplySlot(*slot);
    // A hidden part hides its whole subtree. With hidden B (pops 0) and its child C (pops 2),
    // hiddenDepth goes 1, 2, 0, and the next node is drawn again. Hidden nodes still push and pop,
    // which keeps the matrices in step.
    if (hiddenDepth > 0 || (slot && (slot->slotFlags & kPartHidden))) {
      ++hiddenDepth;
    } else {
      MatrixSubmit();
      DrawNode(node, opacity, slot && (slot->slotFlags & kPartHasFrame) ? +slot->frame : 1);
    }
    // The clamp keeps bad data from popping matrices that this function didn't push.
    const int32_t pops = std::clamp<int32_t>(node.pops, 0, depth);
    for (int32_t i = 0; i < pops; ++i) MatrixPop();
    depth -= pops;
    hiddenDepth = std::max(hiddenDepth - pops, 0);
  }
  while (depth-- > 0) MatrixPop();  // the last node needn't lead back to the root
}

// Loads the place instead of multiplying it, so the extras ignore what is on the stack, including
// the turn by FaceCamera.
void DrawExtra(const Matrix& place, std::initializer_list<int32_t> models, float opacity) {
  MatrixPushLoad(place);
  MatrixSubmit();
  for (const int32_t model : models) RenderDrawModelByIdAlpha(model, true, opacity);
  MatrixPop();
}

void DrawMountGlow(const ActorExtraModels& extra) {
  DrawExtra(extra.matrixB, {kGlowFromSide}, 1);
  DrawExtra(extra.matrixA, {kGlowFromFront}, extra.opacity);
}

void DrawRotor(const ActorExtraModels& extra) {
  if (extra.opacity == 0) return;
  // The same model is drawn twice, a quarter turn apart, so that the two cross.
  Matrix across = extra.matrixB;
  MatrixApplyRotateY(across, kRightAngle);
  for (const Matrix& place : {extra.matrixB, across}) DrawExtra(place, {kRotorFromSide}, extra.opacity);
  DrawExtra(extra.matrixA, {kRotorHub, kRotorDisc}, extra.opacity);
  DrawExtra(extra.matrixC, {kRotorGlow}, extra.opacity);
}

void DrawExtraModels(const Actor& actor) {
  switch (ActorKindGetTraits(actor.kind).extra) {
    case ActorExtra::MountGlow:
      return DrawMountGlow(actor.extra);
    case ActorExtra::Rotor:
      return DrawRotor(actor.extra);
    case ActorExtra::Beam:
      return ActorDrawBeamKind27(actor);
    case ActorExtra::None:
    case ActorExtra::ChangingModel:
      return;
  }
}

void DrawModels(const Actor& actor, int32_t level) {
  const ActorTraits& kind = ActorKindGetTraits(actor.kind);
  const bool moves = kind.motion != ActorMotion::None;
  if (!moves && !kind.isPosable && actor.modelSet->levelFlags == 0) level = 0;
  // Without slots, the nodes stay at rest and none is hidden.
  const bool usesSlots = moves || (kind.isPosable && (actor.flags & kActorPosed));
  ActorDrawNodeList(actor.modelSet->levels[level], usesSlots ? actor.partSlots : nullptr, actor.opacity);
}

}  // namespace

void ActorDraw(Actor* actor, int32_t level) {
  // Put this way round, the test turns away an opacity that is not a number, too.
  if (!actor || !(actor->opacity > 0)) return;
  level = ResolveLevel(*actor, level);
  const bool facesCamera = level == kFacingLevel;
  if (facesCamera) {
    MatrixPush();
    FaceCamera(actor->angles.z);
  }
  // Has to come before DrawModels, which reads the slots. The extras are drawn even when the actor
  // has no models.
  SetPartSlots(*actor);
  DrawExtraModels(*actor);
  if (actor->modelSet) DrawModels(*actor, level);
  if (facesCamera) MatrixPop();
}

}  // namespace title
