// Tells whoever registered for it what happens to the controllers' ports.
#pragma once

namespace title {

void PortListenerInit();
/// From now on nobody is told anything.
void PortListenerShutdown();
/// Called with its own context and what is told about the port, which may be null.
using PortListener = void (*)(void* context, const void* event);
/// Channels are 0 to 2. False when the pair is registered already, or when there is no room.
bool PortListenerAdd(int channel, PortListener listener, void* context);
bool PortListenerRemove(int channel, PortListener listener, void* context);
/// Tells all listeners, in the order in which they were added.
void PadPortNotify(int channel, const void* event);

}  // namespace title
