// What the scene shows. While a frame's objects run they queue their draws; later the frame's passes draw them, scene
// by scene. Each request is placed by the renderer's modelview matrix of that moment, and takes the settings of that
// moment:
//
//   RenderSetDrawLayer(22);
//   RenderDrawModelById(model);
//   RenderSetDrawLayer(kDefaultDrawLayer);
#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "title/engine/math/vector.h"
#include "title/engine/models/model_bank.h"
#include "title/engine/passes/geometry_streams.h"

namespace title {

enum RenderScene : int {
  kSceneMain,
  kSceneSky,
  kSceneFlares,  ///< over the main scene
  kSceneMirrored,
  kSceneAlpha,       ///< leaves its alpha only
  kSceneShadowMap0,  ///< the first of three
  kSceneCount = 8,
};

constexpr int kDrawLayerCount = 32, kDefaultDrawLayer = 16;

/// The scenes that show the following draws: 1 << RenderScene for each. Other bits are left out of the result. A frame
/// starts with the main scene.
uint32_t RenderSetPassMask(uint32_t scenes);
uint32_t RenderGetPassMask();
/// Layers are drawn in their order.
void RenderSetDrawLayer(int layer);
/// RenderDrawModelDescById takes textures that lie so much further on in the bank. -1: the model's own.
void RenderSetTextureOffset(int offset);
/// The next model is sorted by its center, not by its far end.
void RenderSetDrawFlag(bool byCenter);

using DrawCallback = std::function<void()>;
/// Called right before and after the next model is drawn. They are forgotten with its request, even if that is left
/// out.
void RenderSetPreDrawCallback(DrawCallback callback);
void RenderSetPostDrawCallback(DrawCallback callback);

// Requests. Models take a resource id; one that is kNoResource, isn't loaded, or can't be seen is left out.

void RenderDrawModelById(int32_t id);
/// Draws a model without its prepared lists: one with a texture offset.
void RenderDrawModelDescById(int32_t id);
/// Draws its opaque parts blended, and `alpha` is that of the whole model unless callbacks were set.
void RenderDrawModelByIdAlpha(int32_t id, bool writesDepth, float alpha);
/// Up to eight matrices, which the model's vertices name.
void RenderDrawModelByIdMatrices(int32_t id, std::span<const Matrix> matrices);
/// One model of a sequence, or a mixture of two: `position` counts models, and starts again behind the last one.
void RenderDrawDisplayObject(std::span<const s32> ids, float position);

/// One group of a model, sorted by itself.
struct ModelDrawInfo;
void RenderQueueWriteGroup(const ModelDrawInfo& group);

/// A batch of the geometry streams, in the main scene.
void RenderQueueDrawObject(const GeomStreamBatch& batch, int layer);

struct CustomDraw {
  DrawCallback draw;
  bool blended = false;
  float depth = 0;
};
/// `draw` is called when the scene is drawn, with the modelview matrix of now.
void RenderQueueDrawCustom(const CustomDraw& draw);

// The frame.

void RenderQueueReset();
/// For tests.
struct FrameCounters {
  uint32_t queued;  ///< models and batches of the geometry streams
  DrawCounters drawn;
};
/// What was queued and drawn before the last reset.
const FrameCounters& RenderQueueLastFrame();
/// Up to the merge, draws of the same model with the same settings become one.
void RenderQueueBeginBatch();
void RenderQueueMergeBatchLists();
void RenderDrawQueuedScene(int scene);

}  // namespace title
