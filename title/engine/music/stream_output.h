// Plays the samples of one stream with a voice of the audio engine.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/audio/audio.h"
#include "runtime/guest/number.h"
#include "title/engine/music/stream_decoder.h"
#include "title/engine/music/stream_levels.h"

namespace title {

class StreamOutput {
 public:
  /// `speakers` is the engine's mastering voice.
  StreamOutput(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers) : engine_(engine), speakers_(speakers) {}
  ~StreamOutput() { Stop(); }
  StreamOutput(const StreamOutput&) = delete;

  /// False when the engine has no voice for this.
  bool Begin(uint32_t channels, uint32_t rate);
  bool HasBegun() const { return voice_; }
  void Stop();

  // What it takes while there is room. All is counted in frames since the beginning.
  void Fill(StreamDecoder& decoder);
  void FillSilence(uint64_t end);
  /// Nothing follows.
  void Close();
  uint64_t Frames() const { return uint64_t{filled_} * kBlockFrames + frames_; }
  bool IsClosed() const { return isClosed_; }

  /// Lets the engine have whole blocks of them, up to this one.
  void SetLimit(uint64_t frames);
  /// Whether there is enough to start with.
  bool IsReady() const { return isClosed_ || Queued() >= kBlocksToStart; }
  /// The engine has all that there is room for.
  bool IsFull() const { return Queued() == kBlocks; }
  /// From the engine's next commit on they are heard, or wait.
  void Start() { voice_->Start(audio::Apply::OnCommit); }
  void Pause() { voice_->Stop(audio::Apply::OnCommit); }
  bool IsSilent() const { return Queued() == 0; }
  /// All has been heard.
  bool IsFinished() const { return isClosed_ && IsSilent(); }
  /// Frames that were heard since the beginning.
  uint64_t Position() const { return voice_ ? voice_->GetState().samplesPlayed : position_; }

  // How it sounds, once it has begun.
  void SetVolume(int32_t level);
  void SetLevels(StreamLevels::Gains gains);
  /// From the engine's next commit on, in hundredths of a semitone: up to an octave higher.
  void SetPitch(int32_t cents);

 private:
  static constexpr uint32_t kBlockFrames = 512, kBlocks = 64;
  static constexpr uint32_t kBlocksToStart = 16;

  using Block = std::array<guest::s16, kBlockFrames * StreamHeader::kMaxChannels>;

  uint32_t Queued() const { return voice_->GetState().buffersQueued; }
  bool HasRoom() const { return filled_ - submitted_ + Queued() < kBlocks; }
  guest::s16* Room() { return &blocks_[filled_ % kBlocks][frames_ * channels_]; }
  void Advance(uint32_t frames);

  audio::IXAudio2& engine_;
  const audio::IXAudio2Voice& speakers_;
  audio::IXAudio2SourceVoice* voice_ = nullptr;
  uint32_t channels_ = 0;
  uint64_t position_ = 0;  // where it was stopped

  std::array<Block, kBlocks> blocks_;
  uint32_t submitted_ = 0, filled_ = 0;  // blocks so far; the next one is being filled
  uint32_t frames_ = 0;                  // that it has
  bool isClosed_ = false;
};

}  // namespace title
