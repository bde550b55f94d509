/*
 * Loads a stretch of a file in small steps, so that the caller never waits for the disk. Load only
 * notes the place; Step then starts a read of whole sectors or, once it has ended, takes the
 * wanted bytes out of it and unpacks them if need be. An attempt that fails, also for lack of
 * memory, closes the file and is repeated by a later Step, up to a limit.
 */
#include "title/engine/mixer/sound_file.h"

#include <algorithm>
#include <new>
#include <utility>

#include "title/engine/mixer/packed_block.h"

namespace title {
namespace {

constexpr uint32_t kSectorBytes = 2048;
constexpr uint32_t kMostBytes = 64 << 20;  // more than any sound has
constexpr uint32_t kMostAttempts = 30;     // half a second: other files may close meanwhile

}  // namespace

void SoundFile::Load(FilePlace place) {
  place_ = std::move(place);
  state_ = State::Loading;
  attempts_ = 0;
  isReading_ = false;
  bytes_ = {};
}

void SoundFile::Close() {
  if (state_ == State::Loading || file_.Poll() == File::State::Reading) return;
  file_.Close();
  openPath_.clear();
  bytes_ = {};
  read_ = {};
  unpacked_ = {};
}

SoundFile::State SoundFile::Step() {
  // A read for an earlier load still writes to read_, so nothing may resize that buffer until it
  // has ended.
  if (state_ != State::Loading || file_.Poll() == File::State::Reading) return state_;  // perhaps for the load before
  try {
    if (!isReading_) {
      isReading_ = Start();
      if (isReading_) return state_;
    } else if (std::exchange(isReading_, false) && file_.Poll() == File::State::Complete) {
      return state_ = Take() ? State::Loaded : State::Failed;
    }
  } catch (const std::bad_alloc&) {  // others may give memory back meanwhile
  }
  file_.Close();
  openPath_.clear();
  return state_ = ++attempts_ < kMostAttempts ? State::Loading : State::Failed;
}

/// No further attempt would help.
bool SoundFile::GiveUp() {
  // Step counts once more and finds the limit passed, so it fails at once.
  attempts_ = kMostAttempts;
  return false;
}

bool SoundFile::Start() {
  if (openPath_ != place_.path) {
    if (!file_.Open(place_.path)) return FileExists(place_.path) ? false : GiveUp();
    openPath_ = place_.path;
  }
  const uint64_t size = file_.GetSize().value_or(0);
  if (place_.offset > size) return GiveUp();
  const uint64_t bytes = std::min<uint64_t>(place_.bytes, size - place_.offset);
  skippedBytes_ = place_.offset % kSectorBytes;
  if (bytes > kMostBytes) return GiveUp();
  // Offset 3000 with 6000 bytes skips 952 and reads from 2048 on; the 6952 bytes are rounded up to
  // 8192.
  read_.resize((skippedBytes_ + bytes + kSectorBytes - 1) / kSectorBytes * kSectorBytes);
  return file_.ReadAsync(static_cast<uint32_t>(place_.offset - skippedBytes_), static_cast<uint32_t>(read_.size()),
                         read_.data());
}

bool SoundFile::Take() {
  // Keeps the subtraction below from wrapping when the file ended early.
  if (file_.BytesRead() < skippedBytes_) return false;
  bytes_ = std::span(read_).subspan(skippedBytes_, std::min(place_.bytes, file_.BytesRead() - skippedBytes_));
  if (!place_.unpackedBytes) return true;
  unpacked_ = UnpackBlock(bytes_, std::min(place_.unpackedBytes, kMostBytes));
  bytes_ = unpacked_;
  return !bytes_.empty();
}

}  // namespace title
