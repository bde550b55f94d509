// The way of the effects to the loudspeakers: a voice of the audio engine. Each time that it has played a block, the
// sound context renders the next one, on the engine's thread: so no effect is late, and none has gaps. Music and speech
// play through the same engine, with voices of their own.
#pragma once

#include <array>
#include <atomic>
#include <cstdint>

#include "runtime/audio/audio.h"
#include "runtime/guest/number.h"

namespace title {

class SoundContext;

class AudioOutput : audio::VoiceCallback {
 public:
  explicit AudioOutput(SoundContext& context);
  ~AudioOutput();
  AudioOutput(const AudioOutput&) = delete;

  audio::IXAudio2& Engine() { return *engine_; }
  audio::IXAudio2Voice& MasteringVoice() { return *masteringVoice_; }

  // The engine offers these; this game plays on at the usual rate.

  /// Off: the effects are silent, and wait.
  void SetEnabled(bool isEnabled) { isEnabled_ = isEnabled; }
  /// Plays what the context renders as if it had so many frames a second: up to twice as many as it has.
  void SetSampleRate(uint32_t rate);

 private:
  static constexpr uint32_t kChannels = 6, kFrames = 256;

  void OnBufferEnd(void*) override { SubmitBlock(); }
  void SubmitBlock();

  SoundContext& context_;
  std::atomic<bool> isEnabled_ = true;
  audio::IXAudio2* engine_ = nullptr;
  audio::IXAudio2Voice* masteringVoice_ = nullptr;
  audio::IXAudio2SourceVoice* voice_ = nullptr;
  std::array<std::array<float, kFrames>, kChannels> samples_;
  std::array<std::array<guest::f32, kChannels>, kFrames> block_;  ///< frame by frame
};

}  // namespace title
