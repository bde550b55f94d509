// The mastering voice: it mixes the source voices block by block and hands the mix to the loudspeakers.
#pragma once

#include <SDL_audio.h>

#include <atomic>
#include <memory>
#include <vector>

#include "runtime/audio/audio.h"
#include "runtime/audio/mixer.h"
#include "runtime/guest/thread.h"

namespace audio {

class MasteringVoice final : public IXAudio2Voice {
 public:
  /// `owner` holds this voice until DestroyVoice.
  MasteringVoice(Mixer& mixer, std::unique_ptr<MasteringVoice>& owner);
  ~MasteringVoice();

  VoiceDetails GetVoiceDetails() const override { return {channels_, kSampleRate}; }
  void DestroyVoice() override { owner_.reset(); }

 private:
  void OpenDevice();
  void MixForDevice();
  void MixByClock();
  void QueueBlock();
  void Play(float* samples, size_t count);  ///< on the device's thread

  Mixer& mixer_;
  std::unique_ptr<MasteringVoice>& owner_;
  uint32_t channels_ = 2;
  SDL_AudioDeviceID device_ = 0;  // 0: none, the clock drives the mix
  Block block_;

  // Samples between the mixing thread and the device's.
  std::vector<float> queue_;
  std::atomic<uint64_t> queued_{0}, played_{0};

  std::atomic<bool> stopping_{false};
  std::unique_ptr<guest::Thread> thread_;
};

}  // namespace audio
