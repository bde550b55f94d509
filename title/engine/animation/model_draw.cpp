// Draws the animated models, part by part. Some parts turn to the camera.
#include <array>
#include <cmath>

#include "title/engine/animation/model_bank_file.h"
#include "title/engine/animation/model_instance.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

const Constant<double> kFullLevel{0x820033A8, 1}, kLevelStep{0x82022268, 0.0001};

using TextureMoves = std::array<Vec2, 4>;
void MoveTextures(const TextureMoves& moves) {
  constexpr uint32_t kFirstRegister = 10;
  for (uint32_t i = 0; i < moves.size(); ++i) {
    GfxSetProgramParam4f(kGfxVertexProgram, kFirstRegister + i, {moves[i].x, moves[i].y, 0, 0});
  }
}

/// What a queued draw sets for itself.
struct DrawParams {
  TextureMoves textureMoves;
  float alpha;
  Vec4 savedColor;

  void Begin() {
    MoveTextures(textureMoves);
    savedColor = RenderGetGlobalColor();
    RenderApplyColorMul({1, 1, 1, alpha});
  }
  void End() const {
    MoveTextures(TextureMoves{});
    GfxSetGlobalColor(savedColor);
  }
};
std::array<DrawParams, 256> drawParams;  ///< of one frame
size_t drawParamsCount = 0;

/// For the next draw. False when too many have some already.
bool ModelDrawParamsSet(const ModelRecord& record, float alpha) {
  if (drawParamsCount == drawParams.size()) return false;
  DrawParams& params = drawParams[drawParamsCount++];
  const auto& [x, y, z] = record.textureMoves;
  for (size_t i = 0; i < params.textureMoves.size(); ++i) params.textureMoves[i] = {x[i], y[i]};
  params.alpha = alpha;
  RenderSetPreDrawCallback([&params] { params.Begin(); });
  RenderSetPostDrawCallback([&params] { params.End(); });
  return true;
}

void DrawResource(const ModelRecord& record, float level) {
  const ModelNode& node = *record.node;
  switch (record.draw) {
    case ModelNodeDraw::Level: {
      const bool isFull = std::abs(level - kFullLevel) < kLevelStep && !record.alpha;
      if (isFull || ModelDrawParamsSet(record, level * record.alpha.value_or(1))) RenderDrawModelById(node.resource);
      break;
    }
    case ModelNodeDraw::Image:
      RenderDrawModelDescById(node.resource);
      break;
    case ModelNodeDraw::MovedTextures:
      if (ModelDrawParamsSet(record, level)) RenderDrawModelById(node.resource);
      break;
    case ModelNodeDraw::Frames:
    case ModelNodeDraw::MovedTexturesOfFrames: {
      const Vector<s32> frames = node.firstChild ? Vector<s32>() : ModelFramesOf(node);
      const bool isMoved = record.draw == ModelNodeDraw::MovedTexturesOfFrames;
      if (frames.empty() || (isMoved && !ModelDrawParamsSet(record, level))) break;
      RenderDrawDisplayObject(frames, record.frame.value_or(0));
    }
  }
}

// All these turn the top of the matrix stack. `place` is the node's own matrix.

/// About the vertical only.
void TurnYToView(const Matrix& place) {
  Vec3 angles{};
  VecToAngles(place.Translation() - ViewGetPosition(), &angles);
  MatrixResetRotation();
  MatrixRotateY(angles.y);
  MatrixScale(MatrixGetScale(place));
}
/// The scale counts twice: models with such nodes are made for that.
void TurnZToView(const Matrix& place) {
  MatrixRotateZ(CameraHeadingLocal());
  MatrixScale(MatrixGetScale(place));
}
/// Turns its y axis to the camera, about z. A scene has a camera of its own. A node that is turned about several axes
/// only comes near: models are made for that.
void RollToView(const Matrix& place) {
  const bool isInScene = Task39GetTarget() && ViewPush(Task39GetViewId());
  const Vec3 camera = ViewGetPosition();
  if (isInScene) ViewPop();
  MatrixPushIdentity();
  MatrixRotateAngles(-MatrixGetAngles(place));
  const Vec3 away = MatrixTransformPoint(camera - place.Translation());
  MatrixPop();
  if (!IsNearZero(away.x) || !IsNearZero(away.y)) MatrixRotateZ(std::atan2(-away.x, away.y));
}

/// 1 where the node's z axis lies across the view, 0 where it lies along. A node that is flat along z doesn't fade.
float ViewFade(int mode) {
  const Vec3 axis = ViewGetViewMatrix().TransformVector(MatrixTransformFixedDir());
  const float length = Length(axis);
  if (!(length > 0)) return 1;
  const float along = std::abs(axis.z) / length;
  switch (mode) {
    case 1:
      return 1 - along;
    case 2:
      return 1 - along * along;
    default:
      return 1 - along * along * along * along;
  }
}

/// A node that fades takes those behind it in the list along.
void ModelRecordTreeDraw(const ModelRecord* record, float level, bool facesView, bool isByCenter) {
  for (; record; record = record->next) {
    if (record->isHidden || record->isHiddenByChannel) continue;
    const uint32_t flags = record->node ? +record->node->flags : 0;
    const bool recordFacesView = facesView || flags & kNodeFacesView;
    if (record->node && record->node->resource != kNoResource) {
      MatrixLoad(record->matrix);
      if (recordFacesView) MatrixFacePoint(ViewGetPosition());
      if (flags & kNodeTurnsZToView) TurnZToView(record->matrix);
      if (flags & kNodeTurnsYToView) TurnYToView(record->matrix);
      if (flags & kNodeRollsToView) RollToView(record->matrix);
      if (record->fadeMode) level *= ViewFade(record->fadeMode);
      MatrixSubmit();
      RenderSetDrawFlag(isByCenter);
      RenderSetTextureOffset(record->image);
      DrawResource(*record, level * record->level);
      RenderSetTextureOffset(-1);
    }
    ModelRecordTreeDraw(record->firstChild, level * record->level, recordFacesView, isByCenter);
  }
}

}  // namespace

void ModelDrawAll() {
  drawParamsCount = 0;
  MatrixPushIdentity();
  for (const ModelInstance& model : ModelInstances()) {
    RenderSetPassMask(model.passMask);
    RenderSetDrawLayer(model.layer);
    ModelRecordTreeDraw(&model.root, model.level, false, model.isByCenter);
  }
  RenderSetPassMask(1 << kSceneMain);
  RenderSetDrawLayer(kDefaultDrawLayer);
  MatrixPop();
}

}  // namespace title
