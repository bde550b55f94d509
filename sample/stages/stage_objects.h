// How the title fills the lands of the stages.
#pragma once

#include <cstdint>

namespace sample {

/// Sets of the title with tables that no other one uses.
enum : int32_t { kCellsSet = 4, kRowsSet = 14 };

/// Gives a set of its own number, but without a way to be filled, that of another one. After the step "stage objects".
void LookLikeSet(int32_t set, int32_t other);

}  // namespace sample
