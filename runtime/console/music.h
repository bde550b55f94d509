// The console's music player, on which the user may play music of his own in place of the title's.
#pragma once

#include <cstdint>

namespace console {

enum class MusicState : uint32_t { Stopped, Playing, Paused };

MusicState XMPGetStatus();

/// For the system services: tells the title.
void SetMusicState(MusicState state);

}  // namespace console
