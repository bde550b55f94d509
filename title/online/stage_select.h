// What the player has chosen to start a game with, in the mode where he chooses the stage.
#pragma once

#include <cstdint>

namespace title {

int32_t StageSelectGetValue();  ///< icons

}  // namespace title
