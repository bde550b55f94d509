// The moving pictures behind the front screens.
#pragma once

#include <cstdint>

namespace title {

/// Starts the show of a top-level mode.
void Task15Show(int32_t mode, int32_t argument);
/// Whether there is no show, or none any more.
bool Task15IsIdle();

}  // namespace title
