// The sound front end as a whole.
#pragma once

#include <cstdint>

namespace title {

void SoundStartUp();
void SoundShutDown();

/// Task 18, which plays what the queue asks for.
void SndTaskCreate();
/// Loads the sounds that all of the game uses.
void SndQueueSetup();
bool SndIsLoading();

/// Ends voices, music and streams.
void SndStopAll();
void SndQueueShutdown();

/// Plays a sound; false when it can't be played.
bool SndPlay(uint32_t sound);
void SndStreamPlay(int32_t stream);
/// Plays a piece of music or speech from its file.
bool SndStreamPlayCode(uint32_t code);

}  // namespace title
