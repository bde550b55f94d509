/*
 * Starts no tasks or recorded runs and never has a target, while both float getters return 1.
 */
#include "title/module/demo_run.h"
#include "title/module/scene_player.h"
#include "title/module/weapon_slots.h"

namespace title {

void Task16Start(uint8_t) {}
void Task16RequestEnd(int32_t) {}

void Task39Create(uint32_t) {}
// The 0 doesn't say that a target exists; Task39HasTarget answers that.
int32_t Task39GetTarget() { return 0; }
void Task4Create(uint32_t) {}
bool Task39HasTarget() { return false; }

void Task39Start(int32_t) {}
float Task39GetFloat16() { return 1; }
float Task39GetFloat24() { return 1; }

}  // namespace title
