#include "title/module/demo_run.h"
#include "title/module/scene_player.h"

namespace title {

void Task16Start(uint8_t) {}
void Task16RequestEnd(int32_t) {}

void Task39Create(uint32_t) {}
int32_t Task39GetTarget() { return 0; }
bool Task39HasTarget() { return false; }

}  // namespace title
