// Copies files to where the title may write, without keeping it waiting. The engine offers this; this game copies none.
#pragma once

#include <atomic>
#include <cstdint>
#include <thread>

#include "title/engine/core/containers.h"

namespace title {

class FileCopy {
 public:
  enum class State : uint8_t { Idle, Copying, Done, Failed };

  /// Paths start with their root. The copy appears under its name when all of it is on the disk: until then an older
  /// file of this name stays. Folders that are missing are made. A copy that still runs is given up.
  void Start(const String& from, const String& to);
  /// Waits for the block that is being written. Nothing is left of a copy that wasn't complete.
  void Cancel();

  State GetState() const { return state_; }
  uint64_t CopiedBytes() const { return copiedBytes_; }

 private:
  bool Copy(const String& from, const String& to, const std::stop_token& stop);

  std::atomic<State> state_ = State::Idle;
  std::atomic<uint64_t> copiedBytes_ = 0;
  std::jthread thread_;  // last: it ends before the rest goes
};

}  // namespace title
