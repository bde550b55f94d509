// How threads wait. One lock guards the state of everything that can be waited for, because a wait may look at several
// objects at once.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "runtime/console/object.h"
#include "runtime/console/sync.h"
#include "runtime/guest/thread.h"

namespace console {

using WaitLock = std::unique_lock<std::mutex>;
WaitLock LockWaits();

class Thread;

/// What follows needs the lock, unless it says otherwise.
class Waitable : public Object {
 public:
  virtual bool IsSignalled() const = 0;
  virtual void Take() {}  ///< what the end of a wait does to the object

  /// After a change that may end waits.
  void Wake();

 private:
  friend uint32_t Wait(std::span<const std::shared_ptr<Waitable>>, bool, uint32_t);
  std::vector<Thread*> waiters_;
};

/// Any thread that calls the console's services. Those made by CreateThread have a stack in guest memory.
class Thread final : public Waitable, public std::enable_shared_from_this<Thread> {
 public:
  static Thread& Current();  ///< takes no lock

  explicit Thread(uint32_t id) : id(id) {}
  /// Throws std::system_error when there is no room for the stack. Takes the lock.
  void Start(std::function<uint32_t()> run, uint32_t stackSize);

  bool IsSignalled() const override { return ended; }
  void StopWhileSuspended(WaitLock& lock);
  void SetPriority(int32_t level);

  const uint32_t id;
  std::condition_variable wake;
  uint32_t suspensions = 0;
  int32_t priority = 0;
  uint32_t hardwareThread = 0;
  uint32_t exitCode = 0;
  bool ended = false;

 private:
  /// Ties a host thread to its object; goes when the host thread ends.
  struct Attachment {
    std::shared_ptr<Thread> thread;
    ~Attachment() {
      if (thread) thread->End();
    }
  };
  static thread_local Attachment current;

  void End();

  std::unique_ptr<guest::Thread> host_;
  int hostId_ = 0;
};

/// Waits for any or all of the objects, or just for the time. The result is that of WaitForMultipleObjects. Takes the
/// lock.
uint32_t Wait(std::span<const std::shared_ptr<Waitable>> objects, bool all, uint32_t milliseconds);

}  // namespace console
