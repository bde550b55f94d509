/*
 * Stores the work or the wish to quit first, then pushes an SDL event, so that the UI thread finds
 * it when its wait ends.
 */
#include "runtime/app/windowed_app_context.h"

#include <SDL_events.h>

#include <utility>

namespace rex::ui {

void WindowedAppContext::CallInUIThreadDeferred(std::function<void()> callback) {
  {
    std::lock_guard lock(mutex_);
    deferred_.push_back(std::move(callback));
  }
  WakeUIThread();
}

void WindowedAppContext::RequestQuit(int exitCode) {
  exitCode_ = exitCode;
  quitRequested_ = true;
  WakeUIThread();
}

void WindowedAppContext::RunDeferredCalls() {
  std::vector<std::function<void()>> calls;
  {
    std::lock_guard lock(mutex_);
    // The calls run without the lock, so one may defer another, which then waits for the next run.
    calls.swap(deferred_);
  }
  for (const auto& call : calls) call();
}

void WakeUIThread() {
  SDL_Event event{.type = SDL_USEREVENT};
  SDL_PushEvent(&event);
}

}  // namespace rex::ui
