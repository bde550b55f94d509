/*
 * Turns the bytes of a wave into samples in two steps. ReadSound cuts them into chunks, held by a
 * MemorySound, and notes what loops; DecodedSound then pulls chunk after chunk through the decoder
 * for the wave's coding and fills the blocks that a caller asks for. NextChunk has to come before
 * Read, since it sets the bytes and the position that Read goes on from. The chunks are views into
 * the wave's bytes, and the header pointers point into the list of chunks, so both must stay put
 * while the sound plays.
 */
#include "title/engine/mixer/sound_data.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <set>
#include <string>

#include "runtime/app/log.h"
#include "title/engine/mixer/adpcm_decoder.h"
#include "title/engine/mixer/layer2_decoder.h"
#include "title/engine/mixer/pcm_decoder.h"
#include "title/engine/mixer/utf_table.h"

namespace title {
namespace {

using Coding = SoundBank::Coding;

struct Chunk {
  std::span<const uint8_t> bytes;
  BlockHeader header;
};

/// Of the frames that a chunk's header counts, those that its bytes are enough for.
uint32_t FramesIn(const BlockHeader& header, size_t size, Coding coding) {
  // The bytes of one channel; this needs a size not below dataOffset and at least one channel. Ten
  // bytes of stereo PCM leave five for each channel, enough for two whole frames of 16 bits. Other
  // codings than the two below keep the header's count.
  const size_t bytes = (size - header.dataOffset) / header.channels;
  size_t frames = header.frames;
  if (coding == Coding::Adpcm) frames = std::min(frames, bytes / AdpcmBlock::kBytes * AdpcmBlock::kFrames);
  if (coding == Coding::Pcm) frames = std::min(frames, bytes / sizeof(int16_t));
  return static_cast<uint32_t>(frames);
}

/// Where the next section of a cell may begin: behind the frames of this one, and behind the mark of their end.
size_t EndOf(const Chunk& chunk, Coding coding) {
  const auto& [bytes, header] = chunk;
  if (coding == Coding::Pcm) return header.dataOffset + sizeof(int16_t) * header.channels * header.frames;
  if (coding != Coding::Adpcm) return bytes.size();
  const size_t blockBytes = AdpcmBlock::kBytes * header.channels;
  const size_t blocks = (header.frames + AdpcmBlock::kFrames - 1) / AdpcmBlock::kFrames;
  // The mark of the end may stand some blocks behind the last frame, so the search goes on in
  // steps of one block for all channels. Without a mark the section takes the rest of the cell.
  for (size_t end = header.dataOffset + blocks * blockBytes; end < bytes.size(); end += blockBytes) {
    if (const auto markBytes = ReadBlockEnd(bytes.subspan(end))) return std::min(end + *markBytes, bytes.size());
  }
  return bytes.size();
}

bool IsInside(const BlockHeader::Loop& loop, const Chunk& chunk) {
  // MemorySound::Read relies on this: with a start not below the end, its copying loop would take
  // nothing and never finish, and an end behind the bytes would make it read outside them.
  return loop.startByte >= chunk.header.dataOffset && loop.startByte < loop.endByte &&
         loop.endByte <= chunk.bytes.size();
}

class MemorySound : public SoundData {
 public:
  explicit MemorySound(const SoundBank::Wave& wave) : SoundData(wave) {}

  bool Read(const SoundBank::Wave& wave, bool loopsFirst) {
    const auto table = UtfTable::Open(wave.bytes);
    return table ? ReadTable(*table, wave, loopsFirst) : ReadSingle(wave);
  }

  const BlockHeader* NextChunk() override {
    if (next_ == chunks_.size()) return nullptr;
    const Chunk& chunk = chunks_[next_++];
    // With loopStart_ 1 and loopEnd_ 2 the order is 0, 1, 1, 1 and so on, and chunks behind the
    // loop are never reached. When no chunk loops, loopEnd_ is 0 and can't match, as next_ is at
    // least 1 here.
    if (next_ == loopEnd_) next_ = loopStart_;
    bytes_ = chunk.bytes;
    position_ = chunk.header.dataOffset;
    return &chunk.header;
  }

  bool Read(std::span<uint8_t> bytes) override {
    if (!loop_ && bytes.size() > bytes_.size() - position_) return false;
    // One request may pass the loop's end, even several times. With a loop from byte 100 to 200, a
    // position of 180 and 50 bytes wanted, 20 come from the end and 30 from the start, and the
    // position is then 130.
    while (!bytes.empty()) {
      const size_t end = loop_ ? loop_->endByte : bytes_.size();
      const size_t count = std::min(bytes.size(), end - position_);
      std::memcpy(bytes.data(), &bytes_[position_], count);
      bytes = bytes.subspan(count);
      position_ += count;
      if (loop_ && position_ == end) position_ = loop_->startByte;
    }
    return true;
  }

  std::optional<Loop> GetLoop() const override {
    if (loop_) return Loop{loop_->startFrame, loop_->endFrame - loop_->startFrame};
    if (!loopEnd_) return {};
    return Loop{FramesOf(0, loopStart_), FramesOf(loopStart_, loopEnd_)};
  }

 private:
  uint32_t FramesOf(size_t begin, size_t end) const {
    uint32_t frames = 0;
    for (size_t i = begin; i < end; ++i) frames += chunks_[i].header.frames;
    return frames;
  }

  /// A cell is one section after the other, each with a header. False when it doesn't begin with one.
  bool AddSections(std::span<const uint8_t> cell, const SoundBank::Wave& wave) {
    const size_t size = cell.size();
    while (const auto header = ReadChunkHeader(cell, cell.size(), wave)) {
      const Chunk chunk{cell, *header};
      // A section without frames is left out but still stepped over, so the ones behind it are
      // found. A chunk of zero frames would give a decoder nothing to do.
      if (header->frames) chunks_.push_back(chunk);
      cell = cell.subspan(EndOf(chunk, wave.coding));
    }
    return cell.size() < size;
  }

  bool ReadTable(const UtfTable& table, const SoundBank::Wave& wave, bool loopsFirst) {
    constexpr uint32_t kMostCells = 3;
    size_t firstEnd = 0;
    for (uint32_t row = 0; row < std::min(table.RowCount(), kMostCells); ++row) {
      const std::span<const uint8_t> cell = table.Data(row, 0);
      const size_t first = chunks_.size();
      // A damaged cell ends the reading, but the chunks found before it still play.
      if (!cell.empty() && !AddSections(cell, wave)) break;  // empty as in front of a loop from the start
      if (!firstEnd) firstEnd = chunks_.size();
      if (chunks_.size() == first || table.ColumnCount() < 2 || table.Number(row, 1) != 1) continue;
      loopStart_ = first;
      loopEnd_ = chunks_.size();
    }
    // All chunks behind the first cell that has some are dropped, and that cell repeats. With no
    // chunks at all, loopEnd_ stays 0 and the sound is refused.
    if (loopsFirst && !loopEnd_) {
      chunks_.resize(firstEnd);
      loopEnd_ = firstEnd;
    }
    return !chunks_.empty();
  }

  bool ReadSingle(const SoundBank::Wave& wave) {
    AddSections(wave.bytes, wave);
    if (chunks_.empty()) return false;
    BlockHeader& header = chunks_[0].header;
    // A loop that starts in front of the samples repeats the whole sound by its chunks. One inside
    // them is left to Read, which then never runs out, so the chunk's count becomes kEndless. Any
    // other loop is ignored, and the sound plays once.
    if (header.loop && header.loop->startByte < header.dataOffset) {
      loopEnd_ = chunks_.size();
    } else if (header.loop && IsInside(*header.loop, chunks_[0])) {
      loop_ = header.loop;
      header.frames = kEndless;
    }
    return true;
  }

  Vector<Chunk> chunks_;
  size_t next_ = 0;
  size_t loopStart_ = 0, loopEnd_ = 0;  // the chunks that play again and again; none: both are zero
  std::span<const uint8_t> bytes_;      // of the chunk that plays
  size_t position_ = 0;
  std::optional<BlockHeader::Loop> loop_;  // inside the first chunk
};

}  // namespace

std::optional<BlockHeader> ReadChunkHeader(std::span<const uint8_t> start, size_t size, const SoundBank::Wave& wave) {
  if (wave.coding == Coding::Unknown) return {};
  auto header = wave.coding == Coding::Pcm ? ReadWaveHeader(start) : ReadBlockHeader(start);
  // Fewer channels than the wave has are fine, since DecodedSound::Render fills the others with
  // silence. More would have no place in the block.
  if (!header || !header->rate || header->channels > wave.channels) return {};
  if (wave.coding == Coding::Layer2 && !Layer2Decoder::CanDecode(*header)) return {};
  header->frames = FramesIn(*header, size, wave.coding);
  return header;
}

UniquePtr<SoundData> ReadSound(const SoundBank::Wave& wave, bool loopsFirst) {
  UniquePtr<MemorySound> sound{MemNew<MemorySound>(wave)};
  const bool isKnown = wave.coding != Coding::Unknown && wave.channels <= BlockHeader::kMaxChannels;
  if (isKnown && sound->Read(wave, loopsFirst)) return sound;
  WarnOfDamagedSound(wave.name);
  return nullptr;
}

void WarnOfDamagedSound(std::string_view name) {
  static std::set<std::string, std::less<>> known;
  if (!known.emplace(name).second) return;
  rex::Log("sound").warn("{} can't be played: its data is missing, damaged or of an unknown kind", name);
}

UniquePtr<SampleDecoder> MakeSampleDecoder(SoundBank::Coding coding) {
  switch (coding) {
    case Coding::Adpcm:
      return UniquePtr<SampleDecoder>{MemNew<AdpcmDecoder>()};
    case Coding::Layer2:
      return UniquePtr<SampleDecoder>{MemNew<Layer2Decoder>()};
    case Coding::Pcm:
      return UniquePtr<SampleDecoder>{MemNew<PcmDecoder>()};
    case Coding::Unknown:
      break;
  }
  return nullptr;
}

void DecodedSound::Begin(UniquePtr<SoundData> data) {
  data_ = std::move(data);
  decoder_ = data_ ? MakeSampleDecoder(data_->Coding()) : nullptr;
  decoded_.frames = used_ = 0;
  chunk_ = nullptr;
  framesLeft_ = playedFrames_ = 0;
  isAtEnd_ = !decoder_;
}

uint32_t DecodedSound::LoopPosition() const {
  const auto loop = data_ ? data_->GetLoop() : std::nullopt;
  if (!loop) return 0;
  // A loop of zero frames must not reach the division below. With a start of 100, 300 frames and
  // 950 played, the result is 100 + 850 % 300 = 350.
  if (!loop->frames || playedFrames_ < loop->start) return playedFrames_;
  return loop->start + (playedFrames_ - loop->start) % loop->frames;
}

/// Decodes the next frames. False when there are none, now or for ever.
bool DecodedSound::Refill() {
  while (!isAtEnd_) {
    // This leaves isAtEnd_ false, so a later Render tries again instead of taking the pause for
    // the end.
    if (data_->IsWaiting()) return false;
    if (framesLeft_) {
      const uint32_t wanted = std::min(framesLeft_, SampleBlock::kMaxFrames);
      // A decoder may return more than it was asked for; cutting that to `wanted` keeps
      // framesLeft_ from wrapping below zero.
      const uint32_t frames = std::min(decoder_->Decode(*data_, wanted, decoded_), wanted);
      // A chunk that gives nothing at all is damaged, and if it loops it would do so for ever.
      if (!frames && framesLeft_ == chunk_->frames) break;
      if (frames < wanted) {
        // A short result ends the chunk, and the next call goes on with the one behind it.
        framesLeft_ = 0;
      } else if (chunk_->frames != SoundData::kEndless) {
        framesLeft_ -= frames;
      }
      decoded_.frames = frames;
      used_ = 0;
      if (frames) return true;
    } else {
      chunk_ = data_->NextChunk();
      if (!chunk_ && data_->IsWaiting()) return false;
      if (!chunk_) break;
      decoder_->Begin(*chunk_);
      framesLeft_ = chunk_->frames;
    }
  }
  isAtEnd_ = true;
  return false;
}

void DecodedSound::Render(SampleBlock& block) {
  block.channels = data_ ? data_->Channels() : 0;
  block.rate = data_ ? static_cast<float>(data_->Rate()) : SampleBlock::kStandardRate;

  uint32_t rendered = 0;
  while (rendered < block.frames && (used_ < decoded_.frames || Refill())) {
    const uint32_t frames = std::min(block.frames - rendered, decoded_.frames - used_);
    for (uint32_t i = 0; i < block.channels; ++i) {
      // chunk_ still belongs to the decoded frames, because Refill moves on only after all of them
      // are used.
      if (i < chunk_->channels) {
        std::copy_n(&decoded_.samples[i][used_], frames, &block.samples[i][rendered]);
      } else {
        std::fill_n(&block.samples[i][rendered], frames, 0.0f);
      }
    }
    rendered += frames;
    used_ += frames;
  }
  if (used_ == decoded_.frames) Refill();  // tells at once whether that was all

  // Only frames of the sound count here, not the silence that fills the rest, so waiting doesn't
  // move LoopPosition.
  playedFrames_ += rendered;
  for (uint32_t i = 0; i < block.channels; ++i) {
    block.isActive[i] = rendered > 0;
    std::fill_n(&block.samples[i][rendered], block.frames - rendered, 0.0f);
  }
}

}  // namespace title
