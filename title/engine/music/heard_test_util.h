// For tests that hear music: an engine without a device, and a disk that is as slow as the test wants it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "runtime/audio/mixer.h"
#include "runtime/audio/source_voice.h"
#include "runtime/console/transfer.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/music/stream_player.h"

namespace title {

/// Is its own mastering voice.
class HeardEngine final : public audio::IXAudio2, public audio::IXAudio2Voice {
 public:
  explicit HeardEngine(uint32_t speakers) : heard(speakers) {}

  audio::Result CreateMasteringVoice(audio::IXAudio2Voice** voice) override { return *voice = this, audio::kOk; }
  audio::Result CreateSourceVoice(audio::IXAudio2SourceVoice** voice, const audio::WaveFormat& format, float ratio,
                                  audio::VoiceCallback* callback) override {
    auto* created = new audio::SourceVoice(mixer_, format, ratio, callback);
    *voice = created;
    return mixer_.Add(created) ? audio::kOk : audio::kNoResources;
  }
  void CommitChanges() override { mixer_.CommitChanges(); }
  void Release() override {}
  audio::VoiceDetails GetVoiceDetails() const override {
    return {static_cast<uint32_t>(heard.size()), audio::kSampleRate};
  }
  void DestroyVoice() override {}

  /// Until so many frames were heard.
  void MixUntil(size_t frames) {
    while (heard[0].size() < frames) {
      audio::Block block;
      mixer_.Mix(block);
      for (size_t i = 0; i < heard.size(); ++i) heard[i].insert(heard[i].end(), block[i].begin(), block[i].end());
    }
  }

  std::vector<std::vector<float>> heard;  ///< by speaker

 private:
  audio::Mixer mixer_;
};

/// Time goes on as the test says. All files are wave files or what the test writes.
class MusicTime {
 public:
  explicit MusicTime(uint32_t speakers = 2) : engine(speakers) { console::HoldTransfers(true); }
  ~MusicTime() { console::HoldTransfers(false); }

  /// `step` runs before each of the player's ticks.
  template <class Step>
  void Pass(double seconds, Step step) {
    for (const double end = ticks_ + seconds * 60 - 0.5; ticks_ < end;) {
      step();
      player.Step();
      if (++ticks_ % ticksOfRead == 0) console::RunHeldTransfers();
      engine.MixUntil(size_t(ticks_ * (audio::kSampleRate / 60)));
    }
  }
  void Pass(double seconds) {
    Pass(seconds, [] {});
  }

  /// The loudest sample that a speaker played lately.
  float Peak(double seconds, uint32_t speaker = 0) const {
    const std::vector<float>& all = engine.heard[speaker];
    float peak = 0;
    for (size_t i = all.size() - size_t(seconds * audio::kSampleRate); i < all.size(); ++i)
      peak = std::max(peak, std::abs(all[i]));
    return peak;
  }

  const GameFiles files;
  HeardEngine engine;
  StreamPlayer player{engine, engine};
  int ticksOfRead = 1;  ///< how long the disk takes at least

 private:
  int ticks_ = 0;
};

/// 16-bit samples, frame by frame.
inline std::string MakeWave(uint32_t channels, const std::vector<int16_t>& samples,
                            uint32_t rate = audio::kSampleRate) {
  const auto size = static_cast<uint32_t>(samples.size() * 2);
  const std::array<uint32_t, 11> head{0x46464952,
                                      size + 36,
                                      0x45564157,
                                      0x20746D66,
                                      16,
                                      1 | channels << 16,
                                      rate,
                                      rate * channels * 2,
                                      channels * 2 | 16 << 16,
                                      0x61746164,
                                      size};
  std::string file(reinterpret_cast<const char*>(head.data()), sizeof head);
  return file.append(reinterpret_cast<const char*>(samples.data()), size);
}

inline std::string MakeWaveOf(uint32_t channels, double seconds, int16_t sample) {
  return MakeWave(channels, std::vector<int16_t>(size_t(seconds * audio::kSampleRate) * channels, sample));
}

}  // namespace title
