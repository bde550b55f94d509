#include "title/player/pad.h"
#include "title/player/port_listener.h"

namespace title {

void PadClear() {}
void PadPoll() {}

void PortListenerInit() {}
void PortListenerShutdown() {}
void PadPortNotify(int, const void*) {}

}  // namespace title
