#include "title/pipeline/pause.h"

namespace title {

bool PauseIsActive() { return false; }
bool PauseSecondIsActive() { return false; }

}  // namespace title
