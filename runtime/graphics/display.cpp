/*
 * Pictures go round between a producer and the display's thread. NextPicture finds a free one,
 * Swap queues it, and VerticalBlank, which Run calls on the thread that the first TurnOn starts,
 * moves the oldest queued one to shown_ and wakes the waiting producers.
 */
#include "runtime/graphics/display.h"

#include <algorithm>
#include <thread>

namespace graphics {

Display& Display::Get() {
  static Display display;
  return display;
}

void Display::TurnOn() {
  if (devices_++ > 0) return;
  on_ = true;
  thread_.emplace([this, start = Clock::now()] { Run(start); });
}

void Display::TurnOff() {
  if (--devices_ > 0) return;
  on_ = false;
  thread_.reset();
  SetVerticalBlankCallback({});
  std::lock_guard lock(mutex_);
  outstanding_.clear();
  shown_ = nullptr;
  pictures_ = {};
  counters_ = {};
}

Picture& Display::NextPicture() {
  std::unique_lock lock(mutex_);
  // At most one picture is then queued and one shown, so the search below finds a free one among
  // the four. It isn't reserved: until Swap, another call can return the same one.
  swapShown_.wait(lock, [&] { return outstanding_.size() < 2; });
  return *std::ranges::find_if(pictures_, [&](Picture& picture) {
    return &picture != shown_ && std::ranges::find(outstanding_, &picture) == outstanding_.end();
  });
}

void Display::Swap(Picture& picture) {
  std::lock_guard lock(mutex_);
  outstanding_.push_back(&picture);
}

void Display::WaitForSwaps() {
  std::unique_lock lock(mutex_);
  swapShown_.wait(lock, [&] { return outstanding_.empty(); });
}

void Display::UseShownPicture(const std::function<void(Picture*)>& use) {
  // Holding the lock keeps VerticalBlank from replacing the picture, so use must not call methods
  // that take mutex_.
  std::lock_guard lock(mutex_);
  use(shown_);
}

void Display::SetVerticalBlankCallback(std::function<void(const DisplayCounters&)> callback) {
  std::lock_guard lock(callbackMutex_);
  callback_ = std::move(callback);
}

void Display::SetSwapListener(std::function<void()> listener) {
  std::lock_guard lock(callbackMutex_);
  swapListener_ = std::move(listener);
}

// Blanks are counted from the start, so that a late one doesn't delay those after it.
void Display::Run(Clock::time_point start) {
  using Blanks = std::chrono::duration<int64_t, std::ratio<1, 60>>;
  for (Blanks blanks{1}; on_; ++blanks) {
    // Rounding doesn't add up: blank 1 is due after 16,666,667 ns, blank 3 after exactly
    // 50,000,000.
    std::this_thread::sleep_until(start + std::chrono::ceil<std::chrono::nanoseconds>(blanks));
    VerticalBlank();
  }
}

void Display::VerticalBlank() {
  DisplayCounters counters;
  bool swapped = false;
  {
    std::lock_guard lock(mutex_);
    ++counters_.verticalBlanks;
    if (!outstanding_.empty()) {
      shown_ = outstanding_.front();
      outstanding_.pop_front();
      ++counters_.swaps;
      swapped = true;
    }
    counters = counters_;
  }
  // NextPicture and WaitForSwaps wait for different conditions, so all are woken.
  if (swapped) swapShown_.notify_all();

  // mutex_ is free by now, so callbacks may swap, but setting a callback from inside one would
  // deadlock.
  std::lock_guard lock(callbackMutex_);
  if (callback_) callback_(counters);
  if (swapped && swapListener_) swapListener_();
}

}  // namespace graphics
