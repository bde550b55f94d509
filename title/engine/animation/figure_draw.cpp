// Draws a figure: its body, its shadow on the ground, and what it carries.
#include <algorithm>
#include <array>

#include "title/engine/animation/figures.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

constexpr int kFigureLight = 5;

constexpr int32_t kShadow = 0x210000;
const Constant<float> kShadowHeight{0x82008C1C, 0.02f}, kShadowScale{0x820030C0, 0.8f};

}  // namespace

void Task45Element::Draw() const {
  // The view test is the one of the last update that ran. Without culling its result doesn't
  // matter.
  if (!isShown || (isCulled && !isInView) || !rig.HasPose()) return;
  DrawParts();
  if (hasShadow) DrawShadow();
  for (const FigureAttachment& attachment : attachments) attachment.Draw();
}

void Task45Element::DrawParts() const {
  if (!kind) return;
  LightSelectPushSet(kFigureLight);
  for (const FigurePart* part = kind->parts; part && part->model.model != kFigurePartsEnd; ++part) {
    // The low six bits count: 5 is hidden by hiddenParts = 32, while 37 can't be hidden. The test
    // against 31 has to come before the shift, which is undefined for 32 and more.
    const uint32_t bit = part->maskBit & 0x3F;
    if (bit > 31 || !(hiddenParts & 1u << bit)) DrawModel(part->model);
  }
  // Draws what was chosen for group 0, then for group 1. A choice that no entry matches draws
  // nothing.
  for (int group = 0; group < 2; ++group) {
    for (const FigureVariant* part = kind->variants; part && part->variant != -1; ++part) {
      if (part->group == group && part->variant == variants[group]) DrawModel(part->model);
    }
  }
  LightSelectPop();
}

void Task45Element::DrawModel(const FigureModel& model) const {
  const Matrix* const atRest =
      kind->matrices < kFigureSlotMatrices ? figureSlotMatrices[kind->matrices].get() : nullptr;
  std::array<Matrix, kFigureModelSlots> matrices;
  // Keeps the count within the array: 6 becomes 4, and -1 becomes 0.
  const size_t count = std::clamp<int32_t>(model.slotCount, 0, matrices.size());
  for (size_t i = 0; i < count; ++i) {
    const int32_t slot = model.slots[i];
    // One slot that the rig doesn't have leaves out the whole model, so it isn't drawn with a
    // matrix that was not set.
    if (!IsRigSlot(slot)) return;
    // The matrix at rest applies first and takes the model into the space of the joint, which the
    // rig's matrix then places.
    matrices[i] = atRest ? MatrixProduct(rig.placedSlots[slot], atRest[slot]) : rig.placedSlots[slot];
  }
  RenderDrawModelByIdMatrices(model.model, std::span(matrices).first(count));
}

/// Lies on the ground below the figure, turned as it is.
void Task45Element::DrawShadow() const {
  const Vec3 ground = rig.placement.TransformPoint(groundPoint);
  MatrixPushIdentity();
  // Height comes from the ground point, the rest from the root, so the shadow stays under a body
  // that leans or jumps.
  MatrixTranslate({rig.placedRootPosition.x, ground.y + +kShadowHeight, rig.placedRootPosition.z});
  MatrixRotateY(rig.placedRootAngles.y);
  // Scaled inside the turn, so it is shortened along the figure's own z axis and not the scene's.
  MatrixScale({1, 1, kShadowScale});
  MatrixSubmit();
  RenderDrawModelById(kShadow);
  MatrixPop();
}

}  // namespace title
