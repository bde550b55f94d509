// The mastering voice: it mixes the source voices block by block and hands the mix to the loudspeakers.
#pragma once

#include <SDL_audio.h>

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "runtime/audio/audio.h"
#include "runtime/audio/mixer.h"
#include "runtime/audio/ticker.h"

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
  void CloseDevice();
  /// A device that has gone is opened again as soon as there is one.
  void WatchDevice();
  void Mix();
  void QueueBlock();
  void Play(float* samples, size_t count);  ///< on the device's thread

  Mixer& mixer_;
  std::unique_ptr<MasteringVoice>& owner_;
  uint32_t channels_ = 2;
  Block block_;

  // Samples between the mixing thread and the device's.
  std::vector<float> queue_;
  std::atomic<uint64_t> queued_{0}, played_{0};

  std::mutex deviceMutex_;        // a device comes or goes between two blocks
  SDL_AudioDeviceID device_ = 0;  // 0: none
  bool isMissed_ = false;         // the log has told so
  std::chrono::steady_clock::time_point nextBlock_ = std::chrono::steady_clock::now();  // that nobody hears

  std::optional<Ticker> mixing_, watching_;
};

}  // namespace audio
