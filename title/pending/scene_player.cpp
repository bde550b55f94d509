/*
 * Takes scene create, start and stop requests without acting on them.
 */
#include "title/module/scene_player.h"
#include "title/module/scene_steps.h"

namespace title {

void Task39Create(uint32_t) {}
void Task39Start(int32_t) {}
void Task39Stop(Task39Work&) {}

}  // namespace title
