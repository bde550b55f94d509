// A source voice: its queue of buffers, and the way of their samples into the mix.
#pragma once

#include <array>
#include <atomic>

#include "runtime/audio/audio.h"
#include "runtime/audio/deferred.h"
#include "runtime/audio/mixer.h"
#include "runtime/audio/resampler.h"

namespace audio {

class SourceVoice final : public IXAudio2SourceVoice {
 public:
  SourceVoice(Mixer& mixer, const WaveFormat& format, float maximumFrequencyRatio, VoiceCallback* callback);

  VoiceDetails GetVoiceDetails() const override { return {format_.channels, format_.samplesPerSecond}; }
  void DestroyVoice() override;

  void Start(Apply apply) override;
  void Stop(Apply apply) override;
  Result SubmitSourceBuffer(const Buffer& buffer) override;
  void FlushSourceBuffers() override;
  VoiceState GetState() const override;
  void SetFrequencyRatio(float ratio, Apply apply) override;
  void SetVolume(float amplitude) override { volume_ = amplitude; }
  Result SetOutputMatrix(uint32_t sourceChannels, uint32_t destinationChannels, const float* levels) override;

  /// Adds the voice's next samples. On the mixing thread, like all that it calls.
  void Mix(uint64_t commits, Block& mix);
  /// Adds the last ones, which end in silence. On the thread that destroys it, once nobody mixes it any more.
  void FadeOut(uint64_t commits, Block& mix);

 private:
  template <class T>
  using Matrix = std::array<std::array<T, kMaximumChannels>, kMaximumChannels>;  // by destination, then source

  double Step(float ratio) const;
  void ReadBuffers(size_t frames);
  template <class Sample>
  void ReadSamples(const Sample* samples, size_t frames, float scale);
  void FinishBuffer();

  Mixer& mixer_;
  const WaveFormat format_;
  const uint32_t frameBytes_;
  const float maximumRatio_;
  VoiceCallback* callback_;

  Deferred<bool> playing_{false};
  std::atomic<bool> flushing_{false};
  Deferred<float> ratio_{1};
  std::atomic<float> volume_{1};
  Matrix<std::atomic<float>> levels_{};

  std::array<Buffer, kMaximumQueuedBuffers> queue_;
  std::atomic<uint32_t> submitted_{0}, finished_{0};  // buffers; those between are queued
  std::atomic<uint64_t> samplesPlayed_{0};

  // What follows belongs to the mixing thread; during a flush, to the thread that flushes.
  uint32_t framesRead_ = 0;  // of the buffer that plays
  Resampler resampler_;
  Block samples_;
  Matrix<float> gains_{};  // at the end of the last block
  bool starting_ = true;   // the first block has its gains at once, later ones change slowly
};

}  // namespace audio
