// One sound on its way from a bank's bytes to samples: its chunks in the order in which they play, and the decoders.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/block_header.h"
#include "title/engine/mixer/sample_block.h"
#include "title/engine/mixer/sound_bank.h"

namespace title {

/// The bytes of a sound. It consists of up to three chunks, each with a header of its own; one of them can play again
/// and again.
class SoundData {
 public:
  explicit SoundData(const SoundBank::Wave& wave) : coding_(wave.coding), channels_(wave.channels), rate_(wave.rate) {}
  virtual ~SoundData() = default;

  SoundBank::Coding Coding() const { return coding_; }
  uint32_t Channels() const { return channels_; }
  uint32_t Rate() const { return rate_; }

  /// Goes to the first sample of the next chunk: the sound's first, then the one behind, or again the one that loops.
  /// Gives its header, in which `loop` is set when the chunk has no end because `Read` jumps back in it. Null behind
  /// the last chunk.
  virtual const BlockHeader* NextChunk() = 0;
  /// Takes the chunk's next bytes. False when fewer are left; nothing is taken then.
  virtual bool Read(std::span<uint8_t> bytes) = 0;
  /// What comes next isn't there yet, because it comes from a file: `NextChunk` and `Read` have to be asked later.
  virtual bool IsWaiting() const { return false; }
  /// Once in each step of the library, and never while mixing: reads ahead.
  virtual void Step() {}

 private:
  SoundBank::Coding coding_;
  uint32_t channels_, rate_;
};

/// A sound whose bytes lie in memory, where they have to stay: a table of chunks, a single one with a header, or bare
/// samples. Null, with a line in the log, when they can't be played.
UniquePtr<SoundData> ReadSound(const SoundBank::Wave& wave);

/// Makes samples of one coding's bytes.
class SampleDecoder {
 public:
  virtual ~SampleDecoder() = default;
  /// A chunk begins.
  virtual void Begin(const BlockHeader& chunk) = 0;
  /// Writes the next frames to the start of the block's channels and returns how many: none when no whole run of them
  /// is left or there yet. Those behind the header's count are no sound.
  virtual uint32_t Decode(SoundData& data, SampleBlock& block) = 0;
};

/// Null for a coding that nobody can decode.
UniquePtr<SampleDecoder> MakeSampleDecoder(SoundBank::Coding coding, uint32_t channels);

/// A sound as samples at its own rate, all of its chunks without a gap. It is what a voice's chain begins with.
class DecodedSound : public SampleSource {
 public:
  /// Takes the place of the sound before. Null: silence, at the end from the start.
  void Begin(UniquePtr<SoundData> data);

  /// Silence fills what the sound lacks: behind its end, and while it waits for a file.
  void Render(SampleBlock& block) override;

  bool IsAtEnd() const { return isAtEnd_ && used_ == decoded_.frames; }  ///< and all of it has been handed out
  uint32_t PlayedFrames() const { return playedFrames_; }
  SoundData* Data() const { return data_.get(); }

 private:
  bool Refill();

  UniquePtr<SoundData> data_;
  UniquePtr<SampleDecoder> decoder_;
  SampleBlock decoded_{.frames = 0};  // of which the first `used_` frames have been handed out
  uint32_t used_ = 0;
  uint32_t framesLeft_ = 0;  // of the chunk
  uint32_t playedFrames_ = 0;
  bool isInChunk_ = false, isAtEnd_ = true;
};

}  // namespace title
