// What can be hit.
#pragma once

namespace title {

void CollideGroupRelease(int group);

}  // namespace title
