// The vertices and indices of models in buffers of the renderer.
#pragma once

#include "title/engine/core/containers.h"
#include "title/engine/models/model_bank.h"

namespace title {

// One buffer for each part; 0: it has none.

Vector<u32> ModelVertexListBuild(const BankModel& model);
/// Tells the groups where in its part's buffer their indices are.
Vector<u32> ModelIndexListBuild(const BankModel& model);

// `target`: kGfxArrayBuffer for vertices, kGfxElementArrayBuffer for indices.

void ModelBuffersDelete(uint32_t target, const Vector<u32>& buffers);

struct BufferStats {
  int32_t bytes = 0;  ///< of all models that are loaded
  int32_t peak = 0;   ///< the most that they ever had
};
const BufferStats& ModelBufferStats(uint32_t target);

}  // namespace title
