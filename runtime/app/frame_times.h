// How long the title's last frames took.
#pragma once

#include <array>
#include <chrono>
#include <mutex>

namespace rex {

class FrameTimes {
 public:
  using Milliseconds = std::array<float, 120>;

  /// A frame has ended.
  void Tick();
  Milliseconds Last() const;  ///< the newest is last

 private:
  mutable std::mutex mutex_;
  std::chrono::steady_clock::time_point previous_ = std::chrono::steady_clock::now();
  Milliseconds times_{};
};

}  // namespace rex
