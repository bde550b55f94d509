// The way of the effects to the loudspeakers: a voice of the audio engine that never runs out of what the sound context
// renders. Music and speech play through the same engine, with voices of their own.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "runtime/audio/audio.h"
#include "runtime/audio/ticker.h"
#include "runtime/guest/number.h"

namespace title {

class SoundContext;

class AudioOutput {
 public:
  explicit AudioOutput(SoundContext& context);
  ~AudioOutput();
  AudioOutput(const AudioOutput&) = delete;

  audio::IXAudio2& Engine() { return *engine_; }
  audio::IXAudio2Voice& MasteringVoice() { return *masteringVoice_; }

 private:
  static constexpr uint32_t kChannels = 6, kFrames = 256, kBlocks = 3;

  void FillQueue();
  void SubmitBlock();

  SoundContext& context_;
  audio::IXAudio2* engine_ = nullptr;
  audio::IXAudio2Voice* masteringVoice_ = nullptr;
  audio::IXAudio2SourceVoice* voice_ = nullptr;
  std::array<std::array<float, kFrames>, kChannels> samples_;
  std::array<std::array<std::array<guest::f32, kChannels>, kFrames>, kBlocks> blocks_;  ///< frame by frame
  uint32_t nextBlock_ = 0;
  std::optional<audio::Ticker> mixing_;
};

}  // namespace title
