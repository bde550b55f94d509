// The moving pictures behind the front screens.
#pragma once

#include <cstdint>

namespace title {

/// Starts the show of a top-level mode: behind the request to press START it goes on without an end.
void Task15Show(int32_t mode);
/// Whether there is no show, or none any more.
bool Task15IsIdle();

}  // namespace title
