// Where the stages' objects stand.
#pragma once

namespace title {

/// StageLoadedGet tells when they are known.
void StagePlacementLoadStart();

}  // namespace title
