/*
 * Answers -1 for any position and leaves the output vector unwritten.
 */
#include "title/stageobjects/manager.h"

namespace title {

int32_t StageObjPlayerPass(const Vec3&, int32_t, Vec3*) { return -1; }

}  // namespace title
