// The sound front end as a whole.
#pragma once

#include <cstdint>

namespace title {

void SoundStartUp();
void SoundShutDown();

/// Ends voices, music and streams.
void SndStopAll();
void SndQueueShutdown();

/// Plays a sound; false when it can't be played.
bool SndPlay(uint32_t sound);
/// Plays a piece of music or speech from its file.
bool SndStreamPlayCode(uint32_t code);

}  // namespace title
