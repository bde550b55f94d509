// The sound front end as a whole.
#pragma once

namespace title {

void SoundStartUp();
void SoundShutDown();

/// Ends voices, music and streams.
void SndStopAll();
void SndQueueShutdown();

}  // namespace title
