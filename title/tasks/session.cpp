#include "title/tasks/session.h"

namespace title {

// Nothing in this title starts a session.
void FlowSetTask31Flags(uint32_t) {}
void FlowClearTask31Flags(uint32_t) {}
bool FlowTestTask31Flags(uint32_t) { return false; }
bool FlowTask31AllHave(uint32_t) { return false; }
bool FlowTask31IsActive() { return false; }
bool FlowTask31Ready() { return false; }
bool FlowTask31CheckFlag8() { return false; }

}  // namespace title
