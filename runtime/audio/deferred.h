// A setting of a voice that waits for the engine's next commit, so that several change together.
#pragma once

#include <atomic>
#include <cstdint>

#include "runtime/audio/audio.h"

namespace audio {

template <class T>
class Deferred {
 public:
  explicit Deferred(T value) : now_(value), next_(value) {}

  void Set(T value, Apply apply, uint64_t commits) {
    if (apply == Apply::OnCommit) {
      now_ = Get(commits);
      commit_ = commits + 1;
    }
    next_ = value;
    if (apply == Apply::Now) now_ = value;
  }

  /// The mixing thread may call this while Set runs: `next_` is read first, so that it never comes too early.
  T Get(uint64_t commits) const {
    const T next = next_;
    return commits >= commit_ ? next : now_.load();
  }

 private:
  std::atomic<T> now_, next_;
  std::atomic<uint64_t> commit_{0};  // from which `next_` holds
};

}  // namespace audio
