#include "title/tasks/display.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"

namespace title {

float DisplayGetWidth() { return 1280; }
float DisplayGetHeight() { return 720; }
int32_t FlowGetMode() { return 0; }
int32_t GameStateGetStep() { return -1; }

}  // namespace title
