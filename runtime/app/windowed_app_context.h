// The UI thread's queue and the wish to end its loop.
#pragma once

#include <atomic>
#include <cstdlib>
#include <functional>
#include <mutex>
#include <vector>

namespace rex::ui {

class WindowedAppContext {
 public:
  /// Runs the callback later on the UI thread. From any thread.
  void CallInUIThreadDeferred(std::function<void()> callback);
  /// Ends the loop after the current turn, and the program with this code. From any thread.
  void RequestQuit(int exitCode = EXIT_SUCCESS);

  bool QuitRequested() const { return quitRequested_; }
  int ExitCode() const { return exitCode_; }
  void RunDeferredCalls();

 private:
  std::mutex mutex_;
  std::vector<std::function<void()>> deferred_;
  std::atomic<bool> quitRequested_ = false;
  std::atomic<int> exitCode_ = EXIT_SUCCESS;
};

/// Ends the window's wait for events, so that the loop takes a turn at once. From any thread.
void WakeUIThread();

}  // namespace rex::ui
