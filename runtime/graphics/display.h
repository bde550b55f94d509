// The console's display: sixty times a second it shows the next picture that was swapped. It runs while there is a
// device.
#pragma once

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>

#include "runtime/graphics/backend.h"
#include "runtime/guest/thread.h"

namespace graphics {

class Display {
 public:
  static Display& Get();
  ~Display() { on_ = false; }

  /// Once for each device.
  void TurnOn();
  void TurnOff();

  /// A picture that is neither shown nor waits for it. Waits while two swaps are outstanding.
  Picture& NextPicture();
  void Swap(Picture& picture);
  void WaitForSwaps();

  /// Gives the picture that is shown, or null. It isn't replaced meanwhile.
  void UseShownPicture(const std::function<void(Picture*)>& use);
  void SetVerticalBlankCallback(std::function<void(const DisplayCounters&)> callback);
  /// Called after each swap, on the display's thread.
  void SetSwapListener(std::function<void()> listener);

 private:
  using Clock = std::chrono::steady_clock;

  void Run(Clock::time_point start);
  void VerticalBlank();

  std::mutex mutex_;
  std::condition_variable swapShown_;
  std::array<Picture, 4> pictures_;  // one shown, two outstanding, one being made
  std::deque<Picture*> outstanding_;
  Picture* shown_ = nullptr;
  DisplayCounters counters_{};

  std::mutex callbackMutex_;
  std::function<void(const DisplayCounters&)> callback_;
  std::function<void()> swapListener_;

  int devices_ = 0;
  std::atomic<bool> on_ = false;
  std::optional<guest::Thread> thread_;
};

}  // namespace graphics
