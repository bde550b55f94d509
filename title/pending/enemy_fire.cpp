/*
 * SkwvSpawn turns down each request, and SkwvFindHit finds nothing for any sphere.
 */
#include "title/stageobjects/spheres.h"

namespace title {

void SkwvCreate() {}
bool SkwvSpawn(const BlastParams&) { return false; }
std::optional<int32_t> SkwvFindHit(const Sphere&, int32_t) { return {}; }

}  // namespace title
