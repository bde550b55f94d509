// Plays scenes with a moving camera.
#pragma once

#include <cstdint>

namespace title {

/// Task 39.
void Task39Create(uint32_t runMode);
/// The scene that is played; 0: none.
int32_t Task39GetTarget();
/// Whether a scene is played.
bool Task39HasTarget();

}  // namespace title
