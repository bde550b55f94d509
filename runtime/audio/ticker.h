// Calls somebody again and again, who keeps voices supplied with samples.
#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>

#include "runtime/guest/thread.h"

namespace audio {

class Listener;

class Ticker {
 public:
  /// The first call comes after one period, on a thread of its own; while a Listener exists, on the thread that listens
  /// and by its time.
  Ticker(std::chrono::nanoseconds period, std::function<void()> tick);
  ~Ticker();  ///< the last call has ended when this returns
  Ticker(const Ticker&) = delete;

 private:
  friend class Listener;
  void Run();

  const std::chrono::nanoseconds period_;
  const std::function<void()> tick_;
  Listener* const listener_;
  std::chrono::nanoseconds next_{0};  // of the listener's time

  std::mutex mutex_;
  std::condition_variable stop_;
  bool stopping_ = false;
  std::unique_ptr<guest::Thread> thread_;
};

}  // namespace audio
