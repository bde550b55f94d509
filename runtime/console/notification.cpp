/*
 * Queues notifications for the title's listeners. Notify puts a copy into each listener of the
 * area, and XNotifyGetNext takes them out in the same order. The list holds weak pointers, so a
 * listener lives only as long as its handle or a call that uses it.
 */
#include "runtime/console/notification.h"

#include <deque>
#include <mutex>
#include <vector>

#include "runtime/console/object.h"

namespace console {
namespace {

constexpr int kAreaShift = 25;

class Listener final : public Object {
 public:
  explicit Listener(uint32_t areas) : areas(areas) {}

  const uint32_t areas;
  // Guarded by the mutex in Listeners, like the list itself.
  std::deque<Notification> pending;
};

struct Listeners {
  std::mutex mutex;
  std::vector<std::weak_ptr<Listener>> all;
};

Listeners& GetListeners() {
  static Listeners& listeners = *new Listeners;  // the title's threads may outlive the statics
  return listeners;
}

}  // namespace

Handle XamNotifyCreateListener(uint32_t areas) {
  const auto listener = std::make_shared<Listener>(areas);
  Listeners& listeners = GetListeners();
  std::lock_guard lock(listeners.mutex);
  // Listeners that are gone are swept out here only; Notify just skips them.
  std::erase_if(listeners.all, [](const auto& other) { return other.expired(); });
  listeners.all.push_back(listener);
  return OpenHandle(listener);
}

std::optional<Notification> XNotifyGetNext(Handle listener) {
  const auto object = Find<Listener>(listener);
  if (!object) return std::nullopt;
  std::lock_guard lock(GetListeners().mutex);
  if (object->pending.empty()) return std::nullopt;
  const Notification next = object->pending.front();
  object->pending.pop_front();
  return next;
}

void Notify(const Notification& notification) {
  Listeners& listeners = GetListeners();
  std::lock_guard lock(listeners.mutex);
  for (const auto& known : listeners.all) {
    const auto listener = known.lock();
    // The shifts come before the &: id 10 has area 0, so bit 0 of the mask decides.
    if (listener && listener->areas >> (notification.id >> kAreaShift) & 1) listener->pending.push_back(notification);
  }
}

}  // namespace console
