// Draws models as their bank holds them.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/models/resource_bank.h"

namespace title {

/// A model with what its bank made of it.
struct ModelDrawDesc {
  const BankModel* model;  ///< null: there is nothing to draw
  std::span<const u32> textures;
  // For each part; 0: it has none.
  std::span<const u32> indexBuffers, vertexBuffers;
  std::span<const u32> blendBuffers = {};  ///< vertices to mix with
  int textureOffset = -1;                  ///< added to the numbers of the textures, unless it is negative
};
ModelDrawDesc DescribeModel(int32_t id);

/// A group of a model's part.
struct ModelDrawInfo {
  const ModelGroup* group;
  const ModelPart* part;
  const Material* material;
  std::span<const u32> textures;
  uint32_t indexBuffer, vertexBuffer, blendBuffer;
  int textureOffset;
  int instances;
};

/// The passes that draw a layer. Each takes the groups, and the queued draws, that have its bit.
enum DrawPass : uint32_t {
  kPassOpaque = 0x1,
  kPassBlended = 0x2,
  kPassFaded = 0x4,       ///< opaque groups of models that are drawn blended
  kPassFadedSolid = 0x8,  ///< the same, and they hide what lies behind them
  kPassEffects = 0x10,
  kAllPasses = 0x1F,
};

enum class ModelDrawMode {
  Materials,
  Shadows,  ///< groups that cast shadows, without their materials
  Queue,    ///< queues each group by itself
  Record,   ///< into the command list that is being recorded
};

/// Draws the groups that these passes take.
void ModelDraw(ModelDrawMode mode, uint32_t passes, const ModelDrawDesc& desc, int instances);
void ModelDrawGroup(const ModelDrawInfo& group);
/// Draws a model now, placed by the modelview matrix.
void ModelDrawImmediate(int32_t id);
/// From now on models are drawn by these programs, not by those that their materials name. An empty name: by those that
/// are bound. Null: by those of the materials again.
void ModelDrawSetProgramOverride(const char* name);

/// What was drawn in this frame so far.
extern DrawCounters drawCounters;

}  // namespace title
