// The stage that the player flies through.
#pragma once

namespace title {

/// Whether the stage is won.
bool StageTestFlag2();

}  // namespace title
