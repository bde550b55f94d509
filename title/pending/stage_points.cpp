/*
 * Answers every point query with a default vector, whatever the index.
 */
#include "title/families/stage_points.h"

namespace title {

void BrmvCreateTask(uint32_t) {}
Vec3 StagePointGet(int) { return {}; }
Vec3 StagePointGetFor(int, int) { return {}; }

}  // namespace title
