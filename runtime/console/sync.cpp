#include "runtime/console/sync.h"

#include <algorithm>
#include <utility>

#include "runtime/console/thread.h"
#include "runtime/console/wait.h"

namespace console {
namespace {

class Event final : public Waitable {
 public:
  Event(bool manualReset, bool signalled) : manualReset_(manualReset), signalled_(signalled) {}

  bool IsSignalled(const Thread&) const override { return signalled_; }
  bool Take(Thread&) override {
    if (!manualReset_) signalled_ = false;
    return false;
  }
  void Set(bool signalled) {
    signalled_ = signalled;
    if (signalled) Wake();
  }

 private:
  const bool manualReset_;
  bool signalled_;
};

class Semaphore final : public Waitable {
 public:
  Semaphore(uint32_t count, uint32_t maximum) : count_(count), maximum_(maximum) {}

  bool IsSignalled(const Thread&) const override { return count_ > 0; }
  bool Take(Thread&) override {
    --count_;
    return false;
  }
  bool Release(uint32_t count, uint32_t* previous) {
    if (count == 0 || count > maximum_ - count_) return false;
    if (previous) *previous = count_;
    count_ += count;
    Wake();
    return true;
  }

 private:
  uint32_t count_;
  const uint32_t maximum_;
};

}  // namespace

class Mutex final : public Waitable, public std::enable_shared_from_this<Mutex> {
 public:
  bool IsSignalled(const Thread& waiter) const override { return !owner_ || owner_ == &waiter; }
  bool Take(Thread& thread) override {
    if (depth_++ == 0) thread.owned.push_back(shared_from_this());
    owner_ = &thread;
    return std::exchange(abandoned_, false);
  }
  bool Release(Thread& thread) {
    if (owner_ != &thread) return false;
    if (--depth_ == 0) {
      Free();
      std::erase(thread.owned, shared_from_this());
    }
    return true;
  }
  void Abandon() {
    abandoned_ = true;
    Free();
  }

 private:
  void Free() {
    owner_ = nullptr;
    depth_ = 0;
    Wake();
  }

  const Thread* owner_ = nullptr;
  uint32_t depth_ = 0;
  bool abandoned_ = false;
};

void AbandonMutexes(Thread& thread) {
  for (const auto& mutex : std::exchange(thread.owned, {})) mutex->Abandon();
}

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

Handle CreateMutex(bool owned) {
  const auto mutex = std::make_shared<Mutex>();
  if (owned) {
    const WaitLock lock = LockWaits();
    mutex->Take(Thread::Current());
  }
  return OpenHandle(mutex);
}

bool ReleaseMutex(Handle mutex) {
  const auto object = Find<Mutex>(mutex);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  if (object->Release(Thread::Current())) return true;
  SetLastError(kErrorNotOwner);
  return false;
}

Handle CreateSemaphore(uint32_t count, uint32_t maximum) {
  if (maximum == 0 || count > maximum) {
    SetLastError(kErrorInvalidParameter);
    return 0;
  }
  return OpenHandle(std::make_shared<Semaphore>(count, maximum));
}

bool ReleaseSemaphore(Handle semaphore, uint32_t count, uint32_t* previous) {
  const auto object = Find<Semaphore>(semaphore);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  if (object->Release(count, previous)) return true;
  SetLastError(kErrorTooManyPosts);
  return false;
}

uint32_t WaitForSingleObject(Handle object, uint32_t milliseconds) {
  return WaitForMultipleObjects({&object, 1}, false, milliseconds);
}

uint32_t WaitForMultipleObjects(std::span<const Handle> objects, bool all, uint32_t milliseconds) {
  if (objects.empty()) {
    SetLastError(kErrorInvalidParameter);
    return kWaitFailed;
  }
  std::vector<std::shared_ptr<Waitable>> found;
  found.reserve(objects.size());
  for (const Handle handle : objects) {
    found.push_back(Find<Waitable>(handle));
    if (!found.back()) return kWaitFailed;
  }
  return Wait(found, all, milliseconds);
}

void CriticalSection::lock() {
  const uint32_t self = GetCurrentThreadId();
  if (owner_.load(std::memory_order_relaxed) != self) {
    uint32_t free = 0;
    if (!state_.compare_exchange_strong(free, kTaken, std::memory_order_acquire)) {
      while (state_.exchange(kContended, std::memory_order_acquire) != kFree) state_.wait(kContended);
    }
    owner_.store(self, std::memory_order_relaxed);
  }
  ++depth_;
}

bool CriticalSection::try_lock() {
  const uint32_t self = GetCurrentThreadId();
  if (owner_.load(std::memory_order_relaxed) != self) {
    uint32_t free = 0;
    if (!state_.compare_exchange_strong(free, kTaken, std::memory_order_acquire)) return false;
    owner_.store(self, std::memory_order_relaxed);
  }
  ++depth_;
  return true;
}

void CriticalSection::unlock() {
  if (--depth_ > 0) return;
  owner_.store(0, std::memory_order_relaxed);
  if (state_.exchange(kFree, std::memory_order_release) == kContended) state_.notify_one();
}

}  // namespace console
