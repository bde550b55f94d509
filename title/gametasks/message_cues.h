// The radio messages of a game: a voice with its text.
#pragma once

#include <cstdint>

namespace title {

/// False when there is something more important to say.
bool MsgCuePlay(uint32_t cue);

/// Task 54.
void MsgCueTaskCreate(uint32_t runMode);

}  // namespace title
