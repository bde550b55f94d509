#include "title/gametasks/event_slots.h"

namespace title {

void Task8Create(uint32_t) {}
bool Task8AnySlotActive() { return false; }

}  // namespace title
