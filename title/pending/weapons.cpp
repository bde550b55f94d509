#include "title/module/demo_run.h"
#include "title/module/weapon_slots.h"

namespace title {

void Task16Start(uint8_t) {}
void Task16RequestEnd(int32_t) {}

void Task4Create(uint32_t) {}
void Task4Begin(int) {}
bool Task4IsFiring(int, uint32_t) { return false; }
void Task4SetSalvo(int) {}
bool Task4PlayerNotify(int, int32_t) { return false; }

}  // namespace title
