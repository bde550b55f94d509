/*
 * Keeps a list of callbacks, each with a channel and a context, and calls those of one channel
 * when PadPortNotify is given an event. Listeners can be added only between PortListenerInit and
 * PortListenerShutdown, which both empty the list.
 */
#include "title/engine/input/port_listener.h"

#include <algorithm>

#include "title/engine/core/containers.h"

namespace title {
namespace {

constexpr int kChannels = 3;
constexpr size_t kMostListeners = 128;

struct Listener {
  int channel;
  PortListener listener;
  void* context;
  // Compares all three fields, so one function may be registered again with another context or
  // channel.
  bool operator==(const Listener&) const = default;
};
Vector<Listener> listeners;
bool isOpen = false;

}  // namespace

void PortListenerInit() {
  listeners.clear();
  isOpen = true;
}
void PortListenerShutdown() {
  listeners = {};
  isOpen = false;
}

bool PortListenerAdd(int channel, PortListener listener, void* context) {
  const Listener added{channel, listener, context};
  if (!isOpen || channel < 0 || channel >= kChannels || listeners.size() == kMostListeners) return false;
  if (std::ranges::find(listeners, added) != listeners.end()) return false;
  listeners.push_back(added);
  return true;
}
bool PortListenerRemove(int channel, PortListener listener, void* context) {
  return std::erase(listeners, Listener{channel, listener, context}) > 0;
}

void PadPortNotify(int channel, const void* event) {
  // One that is removed during the round is still called in it; one that is added waits for the
  // next.
  const Vector<Listener> told = listeners;  // they may add and remove some
  for (const Listener& listener : told) {
    if (listener.channel == channel) listener.listener(listener.context, event);
  }
}

}  // namespace title
