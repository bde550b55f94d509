/*
 * Both calls return false at once and change nothing, whatever the distance.
 */
#include "title/stagestate/stage_entries.h"

namespace title {

bool StageObjAdvanceMotion(int32_t, float) { return false; }
bool StageObjAdvanceToDistance(int32_t, float) { return false; }

}  // namespace title
