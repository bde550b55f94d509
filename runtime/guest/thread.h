// A host thread whose stack lies in guest memory, so that records can point to its locals.
#pragma once

#include <pthread.h>

#include <cstdint>
#include <functional>

namespace guest {

class Thread {
 public:
  static constexpr uint32_t kStackSize = 1 << 20;

  explicit Thread(std::function<void()> run, uint32_t stackSize = kStackSize);
  ~Thread();  ///< waits for its end
  Thread(const Thread&) = delete;

  void Join();
  pthread_t Handle() const { return handle_; }

 private:
  static void* Run(void* thread);

  std::function<void()> run_;
  void* stack_;
  pthread_t handle_{};
  bool joined_ = false;
};

}  // namespace guest
