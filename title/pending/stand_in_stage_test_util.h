// A stage that tests can win as long as none can be played.
#pragma once

namespace title {

extern bool standInStageIsWon;

}  // namespace title
