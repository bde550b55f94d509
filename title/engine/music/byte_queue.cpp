/*
 * Appends bytes behind those that wait, and first moves the waiting ones to the front when the end
 * would be overrun.
 */
#include "title/engine/music/byte_queue.h"

#include <algorithm>

namespace title {

void ByteQueue::Add(std::span<const uint8_t> bytes) {
  if (end_ + bytes.size() > bytes_.size()) {
    std::copy(bytes_.begin() + begin_, bytes_.begin() + end_, bytes_.begin());
    end_ -= begin_;
    begin_ = 0;
  }
  std::copy(bytes.begin(), bytes.end(), bytes_.begin() + end_);
  end_ += static_cast<uint32_t>(bytes.size());
}

}  // namespace title
