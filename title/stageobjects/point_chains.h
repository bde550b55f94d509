// Chains of points that hang from stage objects.
#pragma once

namespace title {

void PointChainPoolAlloc();
void PointChainPoolFree();

}  // namespace title
