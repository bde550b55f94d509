/*
 * Moves bytes from a file, or from memory, into a queue. Open and Stop only leave notes; Step acts
 * on them, as soon as no read is running: it closes, opens, takes what was read, and queues held
 * bytes until it has to start another read. Memory goes the same way, but is held from the start.
 * At a loop's end the place goes back to its start.
 */
#include "title/engine/music/stream_reader.h"

#include <algorithm>
#include <utility>

#include "runtime/app/log.h"

namespace title {

void StreamReader::Open(const String& path, uint32_t firstSector, uint32_t sectors) {
  Begin();
  path_ = path;
  firstSector_ = firstSector;
  sectors_ = sectors;
  isToOpen_ = true;
}

void StreamReader::Open(std::span<const uint8_t> bytes) {
  Begin();
  path_ = "A stream in memory";
  held_ = bytes;
  size_ = static_cast<uint32_t>(bytes.size());
}

void StreamReader::Begin() {
  Stop();
  state_ = State::Reading;
  place_ = heldAt_ = size_ = 0;
  loop_ = {};
  held_ = {};
}

void StreamReader::Stop() {
  state_ = State::Idle;
  isToOpen_ = false;
  isToClose_ = true;
  queue_.Clear();
}

void StreamReader::Rewind() {
  state_ = State::Reading;
  place_ = 0;
  loop_ = {};
  queue_.Clear();
}

void StreamReader::Step() {
  // A running read still writes to the buffer, so nothing is closed or taken before it is over.
  if (file_.Poll() == File::State::Reading) return;
  if (std::exchange(isToClose_, false)) {
    file_.Close();
    // The read was for the file before, and its bytes must not be taken for the new one's.
    isReading_ = false;
  }
  if (std::exchange(isToOpen_, false) && !OpenFile()) return Fail("can't be opened");
  if (state_ != State::Reading) return;
  if (file_.Poll() == File::State::Failed) return Fail("can't be read");
  if (std::exchange(isReading_, false)) TakeRead();

  while (queue_.Room() >= kReadBytes) {
    if (place_ >= End()) {
      if (!loop_.end) {
        state_ = State::Ended;
        return;
      }
      place_ = loop_.start;
    }
    if (!QueueHeld()) return StartRead();
  }
}

bool StreamReader::OpenFile() {
  if (!file_.Open(path_)) return false;
  const std::optional<uint32_t> size = file_.GetSize();
  if (!size) return false;
  const uint64_t begin = uint64_t{firstSector_} * kSectorBytes;
  // The inner minimum keeps a stretch that begins behind the file's end at 0 bytes instead of
  // wrapping. The product needs 64 bits.
  size_ = static_cast<uint32_t>(
      std::min<uint64_t>(*size - std::min<uint64_t>(*size, begin), uint64_t{sectors_} * kSectorBytes));
  return true;
}

void StreamReader::Fail(const char* problem) {
  rex::Log("music").warn("{} {}", path_, problem);
  state_ = State::Failed;
}

void StreamReader::StartRead() {
  // Reads begin at a sector: for place 5000 at 4096, and QueueHeld then skips 904 bytes.
  heldAt_ = place_ / kSectorBytes * kSectorBytes;
  // The buffer is about to be overwritten.
  held_ = {};
  const uint32_t sectors = std::min(kReadBytes, size_ - heldAt_ + kSectorBytes - 1) / kSectorBytes;
  isReading_ = file_.ReadAsync(firstSector_ * kSectorBytes + heldAt_, sectors * kSectorBytes, read_.data());
}

void StreamReader::TakeRead() {
  held_ = std::span(read_).first(file_.BytesRead());
  // Fine if the read reached the wanted byte, or if a new loop means that it isn't wanted any
  // more.
  if (place_ < heldAt_ + held_.size() || place_ >= End()) return;
  size_ = place_;  // the file has become shorter
  loop_ = {};
}

/// False when the next bytes have to be read first.
bool StreamReader::QueueHeld() {
  // The first test keeps the subtraction from wrapping when a loop has gone back.
  if (place_ < heldAt_ || place_ - heldAt_ >= held_.size()) return false;
  const auto next = held_.subspan(place_ - heldAt_);
  const auto bytes = next.first(std::min({size_t{End() - place_}, next.size(), size_t{queue_.Room()}}));
  queue_.Add(bytes);
  place_ += static_cast<uint32_t>(bytes.size());
  return true;
}

void StreamReader::LeaveLoop() {
  if (!loop_.end) return;
  place_ = loop_.end;
  loop_ = {};
  // The finished read is then ignored, and as nothing is held, Step reads at the new place.
  isReading_ = false;  // it has other bytes
}

bool StreamReader::SetLoop(uint32_t start, uint32_t end) {
  if (start >= end || end > size_) return false;
  if (place_ > end) {
    // With place 5000 and end 4096, the last 904 bytes of the queue go.
    queue_.DropLast(place_ - end);
    place_ = end;
  }
  loop_ = {start, end};
  if (state_ == State::Ended) state_ = State::Reading;
  return true;
}

}  // namespace title
