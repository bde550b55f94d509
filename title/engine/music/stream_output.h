// Plays the samples of one stream with a voice of the audio engine.
#pragma once

#include <array>
#include <cstdint>
#include <utility>

#include "runtime/audio/audio.h"
#include "runtime/guest/number.h"
#include "title/engine/music/stream_decoder.h"

namespace title {

class StreamOutput {
 public:
  /// What a level or volume means: tenths of a decibel, from silence to 0.
  static constexpr int32_t kSilence = -960;

  /// For each loudspeaker: front left, front right, rear left, rear right, centre.
  using SpeakerLevels = std::array<int32_t, 5>;

  /// `speakers` is the engine's mastering voice.
  StreamOutput(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers) : engine_(engine), speakers_(speakers) {}
  ~StreamOutput() { Stop(); }
  StreamOutput(const StreamOutput&) = delete;

  /// False when the engine has no voice for this.
  bool Begin(uint32_t channels, uint32_t rate);
  void Stop();

  /// Takes as many samples as there is room for. They are heard from the engine's next commit on, once there are
  /// enough.
  void Step(StreamDecoder& decoder);
  bool IsPlaying() const { return isStarted_; }
  /// All has been heard.
  bool IsFinished() const { return isEnded_ && voice_->GetState().buffersQueued == 0; }
  /// Frames that were heard since the beginning.
  uint64_t Position() const { return voice_ ? voice_->GetState().samplesPlayed : position_; }

  void SetVolume(int32_t volume);
  void SetSpeakerLevels(const SpeakerLevels& levels);

 private:
  static constexpr uint32_t kBlockFrames = 512, kBlocks = 64;
  static constexpr uint32_t kBlocksToStart = 16;

  using Block = std::array<guest::s16, kBlockFrames * StreamHeader::kMaxChannels>;

  void Fill(StreamDecoder& decoder);
  void ApplyLevels();

  audio::IXAudio2& engine_;
  const audio::IXAudio2Voice& speakers_;
  audio::IXAudio2SourceVoice* voice_ = nullptr;
  uint32_t channels_ = 0;
  int32_t volume_ = 0;
  SpeakerLevels levels_{0, 0, kSilence, kSilence, kSilence};
  bool isStarted_ = false, isEnded_ = false;
  uint64_t position_ = 0;  // where it was stopped

  std::array<Block, kBlocks> blocks_;
  uint32_t submitted_ = 0;  // blocks; the next one is being filled
  uint32_t frames_ = 0;     // that it has
};

}  // namespace title
