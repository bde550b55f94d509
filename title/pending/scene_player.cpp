#include "title/module/scene_player.h"

namespace title {

void Task39Create(uint32_t) {}
void Task39Start(int32_t) {}

}  // namespace title
