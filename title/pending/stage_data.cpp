/*
 * Reports the stage as loaded from the first call on.
 */
#include "title/models/stage_data.h"

namespace title {

bool StageLoadedGet() { return true; }

}  // namespace title
