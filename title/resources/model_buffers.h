// The vertices and indices of models in buffers of the renderer.
#pragma once

#include "title/core/containers.h"
#include "title/resources/model_bank.h"

namespace title {

// One buffer for each part; 0: it has none.

Vector<u32> ModelVertexListBuild(const BankModel& model);
/// Tells the groups where in its part's buffer their indices are.
Vector<u32> ModelIndexListBuild(const BankModel& model);

}  // namespace title
