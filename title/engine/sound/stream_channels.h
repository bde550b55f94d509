// Music, jingles and speech: what the game asks for (sound.h) plays in four channels. The sound task keeps them going.
#pragma once

namespace title {

class StreamPlayer;

/// Null while the title has no sound.
StreamPlayer* StreamPlayerGet();

void StreamSetup();
/// Once a frame.
void StreamService();
/// Ends everything at once.
void StreamChannelStopAll();
void StreamShutdown();

}  // namespace title
