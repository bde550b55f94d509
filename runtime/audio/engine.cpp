// The console's audio engine: makes the voices of the title, which one mixer plays.
#include <memory>

#include "runtime/audio/audio.h"
#include "runtime/audio/mastering_voice.h"
#include "runtime/audio/mixer.h"
#include "runtime/audio/source_voice.h"

namespace audio {
namespace {

constexpr float kMaximumRatio = 1024;
constexpr uint32_t kMaximumSampleRate = 200'000;

class Engine final : public IXAudio2 {
 public:
  Result CreateMasteringVoice(IXAudio2Voice** voice) override {
    if (masteringVoice_) return kInvalidArgument;
    // The voice gets a reference to the pointer that owns it: DestroyVoice resets that pointer,
    // after which another mastering voice can be created.
    masteringVoice_ = std::make_unique<MasteringVoice>(mixer_, masteringVoice_);
    *voice = masteringVoice_.get();
    return kOk;
  }

  Result CreateSourceVoice(IXAudio2SourceVoice** voice, const WaveFormat& format, float maximumFrequencyRatio,
                           VoiceCallback* callback) override {
    if (!masteringVoice_) return kNotReady;
    if (format.channels < 1 || format.channels > kMaximumChannels) return kInvalidArgument;
    if (format.samplesPerSecond < 1 || format.samplesPerSecond > kMaximumSampleRate) return kInvalidArgument;
    // Written as a negation so that NaN, which fails both comparisons, is refused as well.
    if (!(maximumFrequencyRatio > 0 && maximumFrequencyRatio <= kMaximumRatio)) return kInvalidArgument;
    auto created = std::make_unique<SourceVoice>(mixer_, format, maximumFrequencyRatio, callback);
    // With no free slot, `created` still owns the voice and deletes it on return. The caller gets
    // only a voice that has a slot.
    if (!mixer_.Add(created.get())) return kNoResources;
    *voice = created.release();
    return kOk;
  }

  void CommitChanges() override { mixer_.CommitChanges(); }

  void Release() override {
    // The mastering voice goes first, as its destructor takes away what drives the mixer; only
    // then are the source voices destroyed.
    masteringVoice_.reset();
    mixer_.DestroyVoices();
    delete this;
  }

 private:
  Mixer mixer_;
  // Declared after the mixer that it refers to, so that it is destroyed before it.
  std::unique_ptr<MasteringVoice> masteringVoice_;
};

}  // namespace

Result XAudio2Create(IXAudio2** engine) {
  *engine = new Engine;
  return kOk;
}

}  // namespace audio
