#include "title/sound/sound.h"

namespace title {

void SoundStartUp() {}
void SoundShutDown() {}

void SndStopAll() {}
void SndQueueShutdown() {}

}  // namespace title
