/*
 * Builds events on the general wait. An event holds little more than a flag, which is changed
 * under the wait lock, so that no waiting thread sees a change halfway. The wait functions only
 * turn handles into objects and leave the blocking to Wait.
 */
#include "runtime/console/sync.h"

#include <memory>
#include <vector>

#include "runtime/console/wait.h"

namespace console {
namespace {

class Event final : public Waitable {
 public:
  Event(bool manualReset, bool signalled) : manualReset_(manualReset), signalled_(signalled) {}

  bool IsSignalled() const override { return signalled_; }
  // An automatic event is used up by the wait that it ends. A manual one stays signalled until
  // ResetEvent.
  void Take() override {
    if (!manualReset_) signalled_ = false;
  }
  void Set(bool signalled) {
    signalled_ = signalled;
    // Clearing the flag can't end a wait, so only setting it wakes anyone.
    if (signalled) Wake();
  }

 private:
  const bool manualReset_;
  bool signalled_;
};

}  // namespace

Handle CreateEvent(bool manualReset, bool signalled) {
  return OpenHandle(std::make_shared<Event>(manualReset, signalled));
}

bool SetEvent(Handle event) {
  const auto object = Find<Event>(event);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  object->Set(true);
  return true;
}

bool ResetEvent(Handle event) {
  const auto object = Find<Event>(event);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  object->Set(false);
  return true;
}

uint32_t WaitForSingleObject(Handle object, uint32_t milliseconds) {
  return WaitForMultipleObjects({&object, 1}, false, milliseconds);
}

uint32_t WaitForMultipleObjects(std::span<const Handle> objects, bool all, uint32_t milliseconds) {
  if (objects.empty()) {
    SetLastError(kErrorInvalidParameter);
    return kWaitFailed;
  }
  // Shared ownership keeps each object alive during the wait, even if its handle is closed
  // meanwhile.
  std::vector<std::shared_ptr<Waitable>> found;
  found.reserve(objects.size());
  for (const Handle handle : objects) {
    found.push_back(Find<Waitable>(handle));
    if (!found.back()) return kWaitFailed;
  }
  return Wait(found, all, milliseconds);
}

}  // namespace console
