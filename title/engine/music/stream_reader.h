// Reads a file ahead of its decoder, whole or in part. It never waits for the disk: reads are started, and asked for at
// each step.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/files/file.h"
#include "title/engine/music/byte_queue.h"

namespace title {

class StreamReader {
 public:
  static constexpr uint32_t kSectorBytes = 2048;
  static constexpr uint32_t kToTheEnd = 0x7FFFFFFF;

  enum class State { Idle, Reading, Ended, Failed };

  /// Gives up what was read before. An old file is closed, and this one opened, at the first step without a read.
  void Open(const String& path, uint32_t firstSector = 0, uint32_t sectors = kToTheEnd);
  /// Bytes that are there already, and stay.
  void Open(std::span<const uint8_t> bytes);
  void Stop();
  void Step();
  /// Begins again with the same bytes.
  void Rewind();

  /// From now on the bytes between the two places, counted from the first one read, follow each other again and again.
  /// Only before what lies behind the end was taken from the queue. False when they don't lie in the file.
  bool SetLoop(uint32_t start, uint32_t end);
  /// Reads on behind the loop's end, if there is a loop. Call it when the queue was cleared there.
  void LeaveLoop();

  State Status() const { return state_; }
  const String& Path() const { return path_; }
  ByteQueue& Queue() { return queue_; }

 private:
  static constexpr uint32_t kReadBytes = 26 * kSectorBytes;

  struct Loop {
    uint32_t start, end;
  };

  void Begin();
  bool OpenFile();
  void Fail(const char* problem);
  void TakeRead();
  bool QueueHeld();
  void StartRead();
  uint32_t End() const { return loop_.end ? loop_.end : size_; }

  State state_ = State::Idle;
  String path_;
  uint32_t firstSector_ = 0, sectors_ = 0;
  bool isToOpen_ = false, isToClose_ = false;
  bool isReading_ = false;  // until the read's bytes are taken

  // Places are counted from the first byte of what is read.
  uint32_t size_ = 0;
  uint32_t place_ = 0;  // of the byte that the queue gets next
  Loop loop_{};
  uint32_t heldAt_ = 0;
  std::span<const uint8_t> held_;  // those that were read last; a short loop needs no others

  Vector<uint8_t> read_ = Vector<uint8_t>(kReadBytes);
  ByteQueue queue_{2 * kReadBytes};
  File file_;  // last: it closes before its buffer goes
};

}  // namespace title
