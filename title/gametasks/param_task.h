// Blends the parameters of the scene from one preset to the next.
#pragma once

#include <cstdint>

namespace title {

void ParamTaskCreate(uint32_t runMode);

}  // namespace title
