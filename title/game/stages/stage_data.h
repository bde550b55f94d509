// The data that all stages share.
#pragma once

namespace title {

/// Whether it is loaded.
bool StageLoadedGet();

}  // namespace title
