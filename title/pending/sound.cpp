#include "title/sound/sound.h"

namespace title {

void SoundStartUp() {}
void SoundShutDown() {}

void SndTaskCreate() {}
void SndQueueSetup() {}
bool SndIsLoading() { return false; }

void SndStopAll() {}
void SndQueueShutdown() {}
bool SndPlay(uint32_t) { return true; }
void SndStreamPlay(int32_t) {}
bool SndStreamPlayCode(uint32_t) { return true; }

}  // namespace title
