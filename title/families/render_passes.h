// The passes that draw a frame.
#pragma once

#include <cstdint>

namespace title {

void BrmvSetFlag(int pass, bool on);

void BrmvCreateTask(uint32_t runMode);
/// Whether the passes draw a menu instead of a stage.
void BrmvSetMode(bool menu);

}  // namespace title
