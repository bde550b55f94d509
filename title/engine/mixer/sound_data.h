// One sound on its way from a bank's bytes to samples: its chunks in the order in which they play, and the decoders.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/block_header.h"
#include "title/engine/mixer/sample_block.h"
#include "title/engine/mixer/sound_bank.h"

namespace title {

/// The bytes of a sound. It consists of up to three chunks, each with a header of its own; one of them can play again
/// and again.
class SoundData {
 public:
  static constexpr uint32_t kEndless = 0xFFFFFFFF;

  explicit SoundData(const SoundBank::Wave& wave)
      : name_(wave.name), coding_(wave.coding), channels_(wave.channels), rate_(wave.rate) {}
  virtual ~SoundData() = default;

  std::string_view Name() const { return name_; }
  SoundBank::Coding Coding() const { return coding_; }
  uint32_t Channels() const { return channels_; }
  uint32_t Rate() const { return rate_; }

  /// Goes to the first sample of the next chunk: the sound's first, then the one behind, or again the one that loops.
  /// Gives its header, whose `frames` are `kEndless` when `Read` jumps back in it for ever. Null behind the last chunk,
  /// and while the next one is waited for.
  virtual const BlockHeader* NextChunk() = 0;
  /// Takes the chunk's next bytes. False when fewer are left; nothing is taken then.
  virtual bool Read(std::span<uint8_t> bytes) = 0;
  /// What comes next is still being read from a file, or less of it is there than a decoder may need at once.
  virtual bool IsWaiting() const { return false; }

  /// The frames that play again and again, counted from the sound's first. None yet while their header isn't read.
  struct Loop {
    uint32_t start, frames;
  };
  virtual std::optional<Loop> GetLoop() const = 0;

  // Of a sound that is read from a file.
  virtual float SecondsReadAhead() const { return 0; }
  virtual bool HasFailed() const { return false; }  ///< it ends where the file couldn't be read any more

 private:
  std::string_view name_;
  SoundBank::Coding coding_;
  uint32_t channels_, rate_;
};

/// A sound whose bytes lie in memory, where they have to stay: a table of chunks, a single one with a header, or bare
/// samples. Null, with a line in the log, when they can't be played. `loopsFirst`: when no chunk of a table loops, only
/// the first one plays, again and again.
UniquePtr<SoundData> ReadSound(const SoundBank::Wave& wave, bool loopsFirst = false);

/// Says in the log that a sound can't be heard: once, since the game may ask for it in every frame.
void WarnOfDamagedSound(std::string_view name);

/// The header of a chunk with `size` bytes, of which the first are there. It counts the frames that the bytes are
/// enough for. Nothing when the chunk can't be played as one of this wave.
std::optional<BlockHeader> ReadChunkHeader(std::span<const uint8_t> start, size_t size, const SoundBank::Wave& wave);

/// Makes samples of one coding's bytes.
class SampleDecoder {
 public:
  virtual ~SampleDecoder() = default;
  /// A chunk begins.
  virtual void Begin(const BlockHeader& chunk) = 0;
  /// Writes the next `frames` frames, up to a whole block of them, to the start of the block's channels. Returns how
  /// many there are: more when they come in runs, and fewer when the chunk ends early or isn't all there yet.
  virtual uint32_t Decode(SoundData& data, uint32_t frames, SampleBlock& block) = 0;
};

/// Null for a coding that nobody can decode.
UniquePtr<SampleDecoder> MakeSampleDecoder(SoundBank::Coding coding);

/// A sound as samples at its own rate, all of its chunks without a gap. It is what a voice's chain begins with.
class DecodedSound : public SampleSource {
 public:
  /// Takes the place of the sound before. Null: silence, at the end from the start.
  void Begin(UniquePtr<SoundData> data);

  /// Silence fills what the sound lacks: behind its end, and while it waits for a file.
  void Render(SampleBlock& block) override;

  bool IsAtEnd() const { return isAtEnd_; }  ///< and all of it has been rendered
  uint32_t PlayedFrames() const { return playedFrames_; }
  uint32_t LoopPosition() const;  ///< the frame that plays, also in later passes of a loop; 0 for a sound without one
  SoundData* Data() const { return data_.get(); }

 private:
  bool Refill();

  UniquePtr<SoundData> data_;
  UniquePtr<SampleDecoder> decoder_;
  SampleBlock decoded_{.frames = 0};  // of which the first `used_` frames have been handed out
  uint32_t used_ = 0;
  const BlockHeader* chunk_ = nullptr;
  uint32_t framesLeft_ = 0;  // of the chunk
  uint32_t playedFrames_ = 0;
  bool isAtEnd_ = true;
};

}  // namespace title
