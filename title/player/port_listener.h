// Tells whoever registered for it what happens to the controllers' ports.
#pragma once

namespace title {

void PortListenerInit();
void PortListenerShutdown();
void PadPortNotify(int channel, const void* event);

}  // namespace title
