// Bytes on their way from a file to the decoder. Those that wait lie in one piece.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"

namespace title {

class ByteQueue {
 public:
  explicit ByteQueue(uint32_t capacity) : bytes_(capacity) {}

  std::span<const uint8_t> Bytes() const { return {bytes_.data() + begin_, end_ - begin_}; }
  uint32_t Count() const { return end_ - begin_; }
  uint32_t Room() const { return static_cast<uint32_t>(bytes_.size()) - Count(); }

  /// Not more than there is room for.
  void Add(std::span<const uint8_t> bytes);
  void Skip(uint32_t count) { begin_ += count; }
  void DropLast(uint32_t count) { end_ -= count; }
  void Clear() { begin_ = end_ = 0; }

 private:
  Vector<uint8_t> bytes_;
  uint32_t begin_ = 0, end_ = 0;
};

}  // namespace title
