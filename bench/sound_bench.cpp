#include <cmath>

#include "bench/ratio.h"
#include "sample/sound_writer.h"
#include "title/engine/mixer/voice_pool.h"

namespace {

using namespace title;

/// All voices at once, each with a loop of its own pitch on all speakers.
class Choir : VoiceOwner {
 public:
  Choir() {
    sample::Recording recording{.rate = 32000, .channels = {std::vector<float>(6400)}};
    recording.loop = {0, recording.Frames()};
    for (uint32_t i = 0; i < recording.Frames(); ++i) recording.channels[0][i] = 0.01f * std::sin(i * 0.0625f);
    bytes_ = sample::EncodeSound(recording);

    const SoundBank::Wave wave{.name = "tone",
                               .bytes = {reinterpret_cast<const uint8_t*>(bytes_.data()), bytes_.size()},
                               .coding = SoundBank::Coding::Adpcm,
                               .channels = 1,
                               .rate = recording.rate};
    PlayRequest request;
    request.volume.offset = request.highCut.offset = 1;
    for (Parameter& speaker : request.speakers) speaker.offset = 0.5f;
    for (uint32_t i = 0; i < VoicePool::kVoices; ++i) {
      request.pitch.offset = 10.0f * i;
      Voice* voice = pool_.Take(0, *this);
      voice->Apply(request);
      voice->Start(ReadSound(wave));
    }
  }

  /// A sixtieth of a second.
  void Sing() {
    for (int i = 0; i < 6; ++i) mixer_.Render(block_);
  }

 private:
  void OnVoiceLost() override {}

  std::string bytes_;
  Mixer mixer_{VoicePool::kVoices};
  VoicePool pool_{mixer_};
  SampleBlock block_;
};

const bench::Ratio kVoices{"100 voices for the time of a frame, to 10 % of a frame", 1,
                           [] {
                             static Choir choir;
                             choir.Sing();
                           },
                           bench::PartOfAFrame(0.1)};

}  // namespace
