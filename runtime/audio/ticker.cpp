/*
 * Calls a function once per period, by way of the current Listener if there is one, otherwise from
 * a thread of its own that sleeps until each tick is due and wakes early to stop.
 */
#include "runtime/audio/ticker.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "runtime/audio/listener.h"

namespace audio {

Ticker::Ticker(std::chrono::nanoseconds period, std::function<void()> tick)
    : period_(period), tick_(std::move(tick)), listener_(Listener::Current()) {
  if (listener_) {
    listener_->Add(*this);
  } else {
    thread_ = std::make_unique<guest::Thread>([this] { Run(); });
  }
}

Ticker::~Ticker() {
  if (listener_) listener_->Remove(*this);
  {
    // Under the lock, so that the change can't fall between Run's look at stopping_ and its wait,
    // where the notification would be lost.
    const std::scoped_lock lock(mutex_);
    stopping_ = true;
  }
  stop_.notify_all();
}

void Ticker::Run() {
  SDL_SetThreadPriority(SDL_THREAD_PRIORITY_TIME_CRITICAL);
  std::unique_lock lock(mutex_);
  auto next = std::chrono::steady_clock::now() + period_;
  while (!stop_.wait_until(lock, next, [this] { return stopping_; })) {
    // The tick runs unlocked, so that the destructor can set stopping_ meanwhile.
    lock.unlock();
    tick_();
    lock.lock();
    // With a period of 5 ms, a tick due at 10 that ends at 22 is followed by one at 22, not by
    // those of 15 and 20 as well.
    next = std::max(next + period_, std::chrono::steady_clock::now());  // what was late isn't made up for
  }
  SDL_TLSCleanup();  // SDL does this only for its own threads
}

}  // namespace audio
