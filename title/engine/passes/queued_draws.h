// The draws that wait for the passes of a frame, in a list for each layer of each scene.
#pragma once

#include <array>
#include <cstdint>
#include <variant>

#include "title/engine/core/containers.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/models/model_draw.h"
#include "title/engine/passes/render_queue.h"

namespace title {

/// Drawn by its command lists where it has them.
struct ListedModel {
  const ModelListCache* lists;
  ModelDrawDesc model;
};
struct MixedModel {
  ModelDrawDesc model;
  float weight = 0;  ///< of the vertices of `model.blendBuffers`
};

struct QueuedDraw {
  uint32_t passes;
  float depth;  ///< along the camera's z axis: what lies ahead is negative
  std::variant<ListedModel, MixedModel, ModelDrawInfo, GeomStreamBatch, DrawCallback> item;
  DrawCallback before, after;
  LightSelection lights;
  uint8_t shadowMap;
  uint32_t scenes;
  int layer;
  int instances;
  int matrixCount;
  std::array<Matrix, kMaxInstances> matrices;
};

using DrawList = Vector<QueuedDraw*>;

/// There is room for 4,352 draws. Beyond that each new one takes the place of the last.
QueuedDraw& TakeQueuedDraw();
/// Puts the draw behind the others of its layer, in each of its scenes. There is room for 5,120 such places; where it
/// runs out, the draw isn't shown. Draws that `batch` wait for MergeBatches.
void LinkQueuedDraw(QueuedDraw& draw, bool batch);
DrawList& QueuedDraws(int scene, int layer);

/// Makes one draw of those that differ only in their place, and puts all behind those that didn't wait.
void MergeBatches();
void ClearQueuedDraws();

enum class DrawOrder { NearestFirst, FarthestFirst };
/// Draws of the same depth keep their order.
void SortByDepth(DrawList& list, DrawOrder order);
/// Makes one draw of stream batches that follow each other with the same header.
void JoinStreamBatches(DrawList& list);

}  // namespace title
