// Lights, fog and sky of the stage.
#pragma once

#include <cstdint>

namespace title {

void Task55Create();

/// One environment, 0 to 28, holds in place of the stage's.
void Task55SetOverride(int32_t environment);
void Task55ClearOverride();

}  // namespace title
