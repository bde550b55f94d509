// Loads files of sounds, or stretches of them, without waiting for the disk.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/files/file.h"

namespace title {

/// A file, or a stretch of one.
struct FilePlace {
  String path;
  uint64_t offset = 0;
  uint32_t bytes = 0xFFFFFFFF;  ///< those that the file has are loaded
  uint32_t unpackedBytes = 0;   ///< 0: it isn't packed
};

class SoundFile {
 public:
  enum class State : uint8_t { Idle, Loading, Loaded, Failed };

  /// Gives up what was loaded before.
  void Load(FilePlace place);
  /// How the load is getting on. What can't be read now, but is there, is tried again for a while.
  State Step();
  /// What was loaded, until the next load.
  std::span<const uint8_t> Bytes() const { return bytes_; }
  /// The file stays open between loads, until this is called while none is running. What was loaded goes too.
  void Close();

 private:
  bool Start();
  bool GiveUp();
  bool Take();

  FilePlace place_;
  State state_ = State::Idle;
  uint32_t attempts_ = 0;
  bool isReading_ = false;     // for the present load
  uint32_t skippedBytes_ = 0;  // before the place, in the sector that it begins in
  Vector<uint8_t> read_, unpacked_;
  std::span<const uint8_t> bytes_;
  String openPath_;
  File file_;  // last: it closes before its buffer goes
};

}  // namespace title
