#include "title/sound/sound.h"

namespace title {

void SoundStartUp() {}
void SoundShutDown() {}

void SndStopAll() {}
void SndQueueShutdown() {}
bool SndPlay(uint32_t) { return true; }
bool SndStreamPlayCode(uint32_t) { return true; }

}  // namespace title
