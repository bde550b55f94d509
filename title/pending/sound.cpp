#include "title/sound/sound.h"

namespace title {

void SoundStartUp() {}
void SoundShutDown() {}

}  // namespace title
