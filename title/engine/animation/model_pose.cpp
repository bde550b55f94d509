// Puts the parts of a model where they belong in this frame.
#include "title/engine/animation/model_instance.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

const Constant<float> kFramesPerSecond{0x82008BA8, 60};

/// The children take turns by the time that the model had before this frame.
void ShowOneChild(const ModelInstance& model, ModelRecord& record) {
  // Read as signed, so that 0x8000 and above count as negative. Leaving at 0 or below also keeps
  // the remainder below from dividing by 0.
  const int32_t count = static_cast<int16_t>(record.node->frameCount);
  if (count <= 0) return;
  const float time = std::fma(-std::abs(model.speed), +kFrameTime, model.time);
  const uint32_t frame = static_cast<uint32_t>(ToInt(time * kFramesPerSecond));
  // With 3 children of 10 frames each, 0.5 seconds give frame 30, turn 3 and so child 0 again.
  // ChildTime must not be 0, which the caller checks.
  const int32_t shown = static_cast<int32_t>(frame / record.node->ChildTime()) % count;
  ModelRecord* child = record.firstChild;
  for (int32_t i = 0; i < count && child; ++i, child = child->next) child->isHidden = i != shown;
}

/// What places `matrix` in the frame of `parent`, which doesn't scale.
ModelTransform TransformBetween(const Matrix& parent, const Matrix& matrix) {
  // Inverts the parent as a rigid matrix, which is why it must not scale. The pop leaves the stack
  // as it was.
  MatrixPushLoad(parent);
  MatrixInvertRigid();
  MatrixMultiply(matrix);
  const Matrix between = MatrixStore();
  MatrixPop();
  return {between.Translation(), MatrixGetAngles(between), MatrixGetScale(between)};
}

// Goes from parent to child, since a child is placed by the matrix its parent has just got. Curves
// come first because they change what is placed.
void UpdateRecords(const ModelInstance& model, ModelRecord* record, const Matrix& parent, bool followsCurves) {
  for (; record; record = record->next) {
    if (const ModelNode* const node = record->node) {
      if (followsCurves && node->channels) ModelChannelsApply(model, *record);
      if (node->ChildTime()) ShowOneChild(model, *record);
    }
    if (record->isMatrixSet) {
      // A matrix set from outside wins over curves and transform for one update. The transform
      // derived from it then keeps the part at that place relative to its parent.
      record->transform = TransformBetween(parent, record->matrix);
      record->isMatrixSet = false;
    } else {
      record->matrix = ModelPlace(parent, record->transform);
    }
    if (record->mesh) CollideMeshSetMatrix(record->mesh, record->matrix);
    UpdateRecords(model, record->firstChild, record->matrix, followsCurves);
  }
}

}  // namespace

// The root hangs on the identity, so its transform is its place in the world.
void ModelPoseUpdate(ModelInstance& model, bool followsCurves) {
  UpdateRecords(model, &model.root, Matrix::Identity(), followsCurves);
}

}  // namespace title
