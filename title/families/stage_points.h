// Points and directions that effects of the stage take from a table of the title's data.
#pragma once

#include <cstdint>

#include "title/vector.h"

namespace title {

void BrmvCreateTask(uint32_t runMode);

/// Of the stage that is played.
Vec3 StagePointGet(int point);
Vec3 StagePointGetFor(int point, int group);

}  // namespace title
