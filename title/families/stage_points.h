// Points and directions that effects of the stage take from a table of the title's data.
#pragma once

#include "title/vector.h"

namespace title {

Vec3 StagePointGetFor(int point, int group);

}  // namespace title
