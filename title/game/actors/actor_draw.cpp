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
constexpr float kSecondRotorAngle = 1.5707964f;  // radians
constexpr int32_t kExtraBank = 0x150000;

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
  const Matrix place = MatrixStore();
  Vec3 angles{};
  VecToAngles(place.Translation() - ViewGetPosition(), &angles);
  MatrixResetRotation();
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
  MatrixRotateZ(roll);
  MatrixScale(MatrixGetScale(place));
}

void SetPartSlots(Actor& actor) {
  if (!(actor.flags & kActorPosed)) {
    std::fill(std::begin(actor.partSlots), std::end(actor.partSlots), ActorPartSlot{});
    ActorPoseParts(actor);
  }
  ActorPartSlot& animated = actor.partSlots[kPartAnimated];
  animated.slotFlags |= kPartHasFrame;
  animated.frame = actor.partFrame;
}

void DrawNode(const ActorModelNode& node, float opacity, float frame) {
  if (opacity < 1) {
    RenderDrawModelByIdAlpha(node.model, false, opacity);
  } else if (node.frames) {
    RenderDrawDisplayObject({node.frames->models.get(), static_cast<size_t>(node.frames->count)}, frame);
  } else {
    RenderDrawModelById(node.model);
  }
}

void ActorDrawNodeList(const ActorModelNode* nodes, const ActorPartSlot* slots, float opacity) {
  int32_t depth = 0;
  int32_t hiddenDepth = 0;  // levels of the tree that hang on a hidden part, with it
  for (const ActorModelNode& node : ListEntries(nodes)) {
    const ActorPartSlot* slot = slots ? &slots[node.part] : nullptr;
    MatrixPush();
    ++depth;
    if (node.part != kPartBounds) ActorApplyNode(node);
    if (slot) ActorApplySlot(*slot);
    if (hiddenDepth > 0 || (slot && (slot->slotFlags & kPartHidden))) {
      ++hiddenDepth;
    } else {
      MatrixSubmit();
      DrawNode(node, opacity, slot && (slot->slotFlags & kPartHasFrame) ? +slot->frame : 1);
    }
    const int32_t pops = std::clamp<int32_t>(node.pops, 0, depth);
    for (int32_t i = 0; i < pops; ++i) MatrixPop();
    depth -= pops;
    hiddenDepth = std::max(hiddenDepth - pops, 0);
  }
  while (depth-- > 0) MatrixPop();  // the last node needn't lead back to the root
}

void DrawExtra(const Matrix& place, std::initializer_list<int32_t> models, float opacity) {
  MatrixPushLoad(place);
  MatrixSubmit();
  for (const int32_t model : models) RenderDrawModelByIdAlpha(kExtraBank + model, true, opacity);
  MatrixPop();
}

void DrawExtraModels(const Actor& actor) {
  const ActorExtraModels& extra = actor.extra;
  const ActorExtra kind = ActorKindGetTraits(actor.kind).extra;
  if (kind == ActorExtra::Beam) {
    ActorDrawBeamKind27(actor);
  } else if (kind == ActorExtra::MountGlow) {
    DrawExtra(extra.matrixB, {0x1D}, 1);
    DrawExtra(extra.matrixA, {0x1E}, extra.opacity);
  } else if (kind == ActorExtra::Rotor && extra.opacity != 0) {
    Matrix secondRotor = extra.matrixB;
    MatrixApplyRotateY(secondRotor, kSecondRotorAngle);
    DrawExtra(extra.matrixB, {0x29}, extra.opacity);
    DrawExtra(secondRotor, {0x29}, extra.opacity);
    DrawExtra(extra.matrixA, {0x28, 0x2A}, extra.opacity);
    DrawExtra(extra.matrixC, {0x2B}, extra.opacity);
  }
}

void DrawModels(const Actor& actor, int32_t level) {
  const ActorTraits& kind = ActorKindGetTraits(actor.kind);
  const bool moves = kind.motion != ActorMotion::None;
  if (!moves && !kind.isPosable && actor.modelSet->levelFlags == 0) level = 0;
  const bool usesSlots = moves || (kind.isPosable && (actor.flags & kActorPosed));
  ActorDrawNodeList(actor.modelSet->levels[level], usesSlots ? actor.partSlots : nullptr, actor.opacity);
}

}  // namespace

void ActorDraw(Actor* actor, int32_t level) {
  if (!actor || !(actor->opacity > 0)) return;
  level = ResolveLevel(*actor, level);
  const bool facesCamera = level == kFacingLevel;
  if (facesCamera) {
    MatrixPush();
    FaceCamera(actor->angles.z);
  }
  SetPartSlots(*actor);
  DrawExtraModels(*actor);
  if (actor->modelSet) DrawModels(*actor, level);
  if (facesCamera) MatrixPop();
}

}  // namespace title
