/*
 * Passes the system's broadcasts to the title's listeners, each with a queue and a mutex of its
 * own. A broadcast locks the list first and then one listener at a time; reading locks only its
 * own listener, so it doesn't wait for the whole broadcast. Keep that order, or the two could
 * deadlock.
 */
#include "runtime/console/notify.h"

#include <deque>
#include <mutex>
#include <utility>
#include <vector>

#include "runtime/console/object.h"

namespace console {
namespace {

struct Listener final : Object {
  explicit Listener(uint32_t areas) : areas(areas) {}

  const uint32_t areas;
  std::mutex mutex;
  std::deque<std::pair<uint32_t, uint32_t>> waiting;
};

std::mutex mutex;
std::vector<std::weak_ptr<Listener>> listeners;

// For 0x0A000001 the area is 5, and 1 << 5 = 0x20 is kNotifyAreaMusic.
uint32_t AreaOf(uint32_t id) { return 1u << (id >> 25); }

}  // namespace

Handle XamNotifyCreateListener(uint32_t areas) {
  const auto listener = std::make_shared<Listener>(areas);
  std::lock_guard lock(mutex);
  std::erase_if(listeners, [](const auto& known) { return known.expired(); });
  listeners.push_back(listener);
  return OpenHandle(listener);
}

bool XNotifyGetNext(Handle listener, uint32_t* id, uint32_t* parameter) {
  const auto object = Find<Listener>(listener);
  if (!object) return false;
  std::lock_guard lock(object->mutex);
  if (object->waiting.empty()) return false;
  // Both are written only on success; otherwise the caller's values stay.
  std::tie(*id, *parameter) = object->waiting.front();
  object->waiting.pop_front();
  return true;
}

void XNotifyBroadcast(uint32_t id, uint32_t parameter) {
  std::lock_guard lock(mutex);
  for (const auto& known : listeners) {
    const auto listener = known.lock();
    if (!listener || !(listener->areas & AreaOf(id))) continue;
    std::lock_guard waitingLock(listener->mutex);
    listener->waiting.emplace_back(id, parameter);
  }
}

}  // namespace console
