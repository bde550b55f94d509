// The sound front end as a whole.
#pragma once

namespace title {

void SoundStartUp();
void SoundShutDown();

}  // namespace title
