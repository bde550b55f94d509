// Enemies that don't fly like aircraft: boats, guns that stand in the way, and a cruiser of the sky in parts.
#pragma once

#include <vector>

#include "sample/model_bank_writer.h"

namespace sample {

/// What can be hit of all of them.
std::vector<Model> MakeMachineMeshes();

}  // namespace sample
