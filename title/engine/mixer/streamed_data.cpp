/*
 * Feeds decoders with sounds from files that are still being read. `Step` runs one file read at a
 * time for all open sounds: it hands the bytes to the sound that asked, then reads for the one
 * with the least time in hand. A sound first takes the table of its chunks, then fills a ring of
 * parts, which the decoder empties through `NextChunk` and `Read`. A looping chunk that fits one
 * part stays in memory; a longer one is read anew each round.
 */
#include "title/engine/mixer/streamed_data.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <new>
#include <optional>
#include <utility>

#include "title/engine/mixer/utf_table.h"

namespace title {
namespace {

constexpr uint32_t kTableBytes = 2048;
constexpr uint32_t kMostChunks = 3;
constexpr uint32_t kParts = 4;  // that are read ahead
constexpr float kPartSeconds = 0.25f;
constexpr uint32_t kMostPartBytes = 1 << 18;
constexpr uint32_t kMostBytesAtOnce = 2048;  // that a decoder takes for a block

/// Never less than the sound has.
uint32_t BytesPerSecond(const SoundBank::Wave& wave) {
  return wave.rate * wave.channels * (wave.coding == SoundBank::Coding::Pcm ? 2 : 1);
}

}  // namespace

class StreamedSounds::Sound : public SoundData {
 public:
  Sound(StreamedSounds& all, const SoundBank::Wave& wave, const FilePlace& file, bool loopsFirst)
      : SoundData(wave), all_(all), wave_(wave), file_(file), loopsFirst_(loopsFirst) {
    all_.sounds_.push_back(this);
  }
  ~Sound() override {
    std::erase(all_.sounds_, this);
    // Bytes still being read for this sound then have no taker: `Step` finds no reader and passes
    // them to nobody.
    if (all_.reader_ == this) all_.reader_ = nullptr;
  }

  const BlockHeader* NextChunk() override {
    for (; partCount_; DropPart()) {
      Part& part = parts_[firstPart_];
      if (!part.isStart) continue;  // what the chunk before has left
      const Chunk& chunk = chunks_[part.chunk];
      // Clearing the mark makes the next call drop this part and search on. For a loop held whole
      // it stays set, so that call finds the same start again.
      part.isStart = part.chunk == looping_ && part.bytes.size() == chunk.bytes;  // a short loop stays here
      place_ = chunk.header.dataOffset;
      left_ = chunk.bytes - place_;
      phase_ = Phase::InChunk;
      return &chunk.header;
    }
    phase_ = Phase::BetweenChunks;
    return nullptr;
  }

  bool Read(std::span<uint8_t> bytes) override {
    // Checked before anything moves, so a refused call leaves the place as it was. `left_` keeps a
    // read from running into the next chunk, whose bytes may be there already.
    if (bytes.size() > std::min(left_, BytesThere())) return false;
    left_ -= static_cast<uint32_t>(bytes.size());
    while (!bytes.empty()) {
      if (place_ == parts_[firstPart_].bytes.size()) DropPart();
      const auto there = std::span(parts_[firstPart_].bytes).subspan(place_);
      const size_t count = std::min(bytes.size(), there.size());
      std::memcpy(bytes.data(), there.data(), count);
      bytes = bytes.subspan(count);
      place_ += static_cast<uint32_t>(count);
    }
    return true;
  }

  bool IsWaiting() const override {
    if (isAllRead_) return false;
    if (phase_ == Phase::Opening) return BytesThere() < partBytes_;
    if (phase_ == Phase::BetweenChunks) return !partCount_;
    // With 300 bytes left in the chunk, 300 are enough; its end doesn't wait for a full 2048.
    return BytesThere() < std::min(left_, kMostBytesAtOnce);
  }

  std::optional<Loop> GetLoop() const override {
    if (looping_ == kMostChunks) return {};
    uint32_t start = 0;
    // Headers are filled in as chunks are taken, so the sum is right only once the looping chunk's
    // first part has come.
    for (uint32_t i = 0; i < looping_; ++i) start += chunks_[i].header.frames;
    return Loop{start, chunks_[looping_].header.frames};
  }

  float SecondsReadAhead() const override {
    return static_cast<float>(BytesThere()) / static_cast<float>(BytesPerSecond(wave_));
  }
  bool HasFailed() const override { return hasFailed_; }

  /// Takes what is in memory already.
  bool NeedsRead() {
    while (!isAllRead_ && partCount_ < kParts) {
      if (unpacked_.empty()) return true;
      const Stretch next = Next(static_cast<uint32_t>(unpacked_.size()));
      Take(std::span(unpacked_).subspan(next.offset, next.bytes));
    }
    return false;
  }
  FilePlace NextRead() const {
    if (file_.unpackedBytes) return file_;
    const Stretch next = Next(file_.bytes);
    return {.path = file_.path, .offset = file_.offset + next.offset, .bytes = next.bytes};
  }

  void Take(std::span<const uint8_t> bytes) {
    if (file_.unpackedBytes && unpacked_.empty()) unpacked_.assign(bytes.begin(), bytes.end());
    if (!chunkCount_) return ReadTable(bytes);
    Chunk& chunk = chunks_[nextChunk_];
    // `Next` cuts a stretch at the end of the file, so a chunk that reaches past it arrives short
    // and ends the reading here.
    if (bytes.size() < std::min(partBytes_, chunk.bytes - nextPlace_)) return Fail();
    if (!nextPlace_) {
      const auto header = ReadChunkHeader(bytes, chunk.bytes, wave_);
      if (!header) return Fail();
      chunk.header = *header;
      if (!header->frames) return GoToNextChunk();
    }
    Part& part = parts_[(firstPart_ + partCount_) % kParts];
    part.bytes.assign(bytes.begin(), bytes.end());
    // Counted only after the copy: if that throws, the ring and `nextPlace_` are unchanged and the
    // same stretch is asked for again.
    ++partCount_;
    part.chunk = nextChunk_;
    part.isStart = !nextPlace_;
    nextPlace_ += static_cast<uint32_t>(bytes.size());
    if (nextPlace_ < chunk.bytes) return;
    if (nextChunk_ != looping_) return GoToNextChunk();
    // With parts of 48,000 bytes, a loop of 5,000 arrives whole and needs no further read. One of
    // 100,000 comes as 48,000, 48,000 and 4,000; the last is no start, so reading goes back to the
    // chunk's header.
    isAllRead_ = part.isStart;
    nextPlace_ = 0;
  }

  /// What is there is heard.
  void Fail() {
    WarnOfDamagedSound(wave_.name);
    isAllRead_ = hasFailed_ = true;
  }

 private:
  enum class Phase : uint8_t { Opening, InChunk, BetweenChunks };
  struct Stretch {
    uint32_t offset, bytes;
  };
  struct Chunk : Stretch {
    BlockHeader header;
  };
  struct Part {
    uint32_t chunk;
    bool isStart;  // of the chunk
    Vector<uint8_t> bytes;
  };

  void ReadTable(std::span<const uint8_t> bytes) {
    const auto table = UtfTable::OpenStart(bytes);
    const uint32_t rows = table ? std::min(table->RowCount(), kMostChunks) : 0;
    for (uint32_t row = 0; row < rows; ++row) {
      const auto [offset, size] = table->PlaceOfData(row, 0);
      if (!size) continue;
      // Empty rows are skipped, so this is the index among the chunks kept, not the row.
      if (table->ColumnCount() > 1 && table->Number(row, 1) == 1) looping_ = chunkCount_;
      chunks_[chunkCount_++] = {{offset, size}, {}};
    }
    if (!chunkCount_) return Fail();
    if (loopsFirst_) {
      chunkCount_ = 1;
      looping_ = 0;
    }
  }

  /// What to read next, as far as it lies within the first `size` bytes.
  Stretch Next(uint32_t size) const {
    Stretch next{0, kTableBytes};
    if (chunkCount_) {
      const Chunk& chunk = chunks_[nextChunk_];
      next = {chunk.offset + nextPlace_, std::min(partBytes_, chunk.bytes - nextPlace_)};
    }
    const uint32_t offset = std::min(next.offset, size);
    return {offset, std::min(next.bytes, size - offset)};
  }

  void GoToNextChunk() {
    nextPlace_ = 0;
    isAllRead_ = ++nextChunk_ == chunkCount_;
  }

  void DropPart() {
    firstPart_ = (firstPart_ + 1) % kParts;
    --partCount_;
    place_ = 0;
  }

  /// Also those of chunks behind the one that plays.
  uint32_t BytesThere() const {
    size_t bytes = 0;
    for (uint32_t i = 0; i < partCount_; ++i) bytes += parts_[(firstPart_ + i) % kParts].bytes.size();
    return static_cast<uint32_t>(bytes - place_);
  }

  StreamedSounds& all_;
  const SoundBank::Wave wave_;
  const FilePlace file_;
  const bool loopsFirst_;
  Vector<uint8_t> unpacked_;  // all of a packed one

  std::array<Chunk, kMostChunks> chunks_;
  uint32_t chunkCount_ = 0;
  uint32_t looping_ = kMostChunks;

  // A quarter of a second, within limits: 48,000 Hz stereo PCM has 192,000 bytes per second, which
  // gives parts of 48,000. It must be declared after `wave_`, as members are initialized in that
  // order.
  const uint32_t partBytes_ =
      std::clamp(static_cast<uint32_t>(BytesPerSecond(wave_) * kPartSeconds), kTableBytes, kMostPartBytes);
  std::array<Part, kParts> parts_;
  uint32_t firstPart_ = 0, partCount_ = 0;
  uint32_t nextChunk_ = 0, nextPlace_ = 0;  // to be read
  bool isAllRead_ = false;
  bool hasFailed_ = false;

  Phase phase_ = Phase::Opening;
  uint32_t place_ = 0;  // in the first part
  uint32_t left_ = 0;   // of the chunk
};

UniquePtr<SoundData> StreamedSounds::Open(const SoundBank::Wave& wave, const FilePlace& file, bool loopsFirst) {
  return UniquePtr<SoundData>(MemNew<Sound>(*this, wave, file, loopsFirst));
}

void StreamedSounds::Step(SoundContext& context) try {
  const SoundFile::State state = file_.Step();
  if (state == SoundFile::State::Loading) return;
  std::optional<FilePlace> next;
  {
    const auto lock = context.Lock();
    if (Sound* const reader = std::exchange(reader_, nullptr)) {
      if (state == SoundFile::State::Loaded) {
        reader->Take(file_.Bytes());
      } else {
        reader->Fail();
      }
    }
    Sound* urgent = nullptr;
    for (Sound* sound : sounds_) {
      // `NeedsRead` comes first because it also refills unpacked sounds from memory. Time counts,
      // not bytes: 48,000 bytes at 192,000 per second last 0.25 s and go before 24,000 at 48,000
      // per second, which last 0.5 s.
      if (sound->NeedsRead() && (!urgent || sound->SecondsReadAhead() < urgent->SecondsReadAhead())) urgent = sound;
    }
    if (urgent) next = urgent->NextRead();
    reader_ = urgent;
  }
  if (next) {
    file_.Load(std::move(*next));
    file_.Step();
  } else {
    file_.Close();
  }
} catch (const std::bad_alloc&) {  // the next step tries it again
}

}  // namespace title
