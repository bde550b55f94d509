/*
 * Registers neither event set, as both calls return an empty owner.
 */
#include "title/gametasks/event_slots.h"

namespace title {

UniquePtr<Task8Slot> Task8Set1Register() { return nullptr; }
UniquePtr<Task8Slot> Task8Set6Register() { return nullptr; }

}  // namespace title
