// Mixes what sounds at once: each source by gains of its own to eight speakers, and to the effects that all share.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "title/engine/mixer/sample_block.h"

namespace title {

/// The channels of what the mixer gives.
enum Speaker : uint32_t {
  kFrontLeft,
  kFrontRight,
  kSurroundLeft,
  kSurroundRight,
  kCenter,
  kLowFrequency,
  kBackLeft,
  kBackRight,
  kSpeakers,
};

/// What a source's first channel can be sent to besides.
enum EffectSend : uint32_t { kSendReverb, kSendEcho, kEffectSends };

/// How loud a source plays where. Whoever adds the source owns them and changes them at any time, under the lock of the
/// sound context; the mixer reaches a new gain within a block, without a click.
struct SpeakerGains {
  std::array<std::array<float, kSpeakers>, kSpeakers> speakers{};  ///< of the source's channel, to the speaker
  std::array<float, kEffectSends> sends{};
};

/// What all sounds share: reverb and echo.
class SampleEffect {
 public:
  virtual ~SampleEffect() = default;
  /// `sends` has kEffectSends channels of `block.frames` frames. Fills `block` like a source, with up to kSpeakers
  /// channels. Called for every block, also when nothing is sent, since what was sent before rings on.
  virtual void Render(const SampleBlock& sends, SampleBlock& block) = 0;
};

class Mixer final : public SampleSource {
 public:
  /// At most so many sources at a time.
  explicit Mixer(uint32_t maxSources);

  /// Source and gains stay where they are until Remove, which asks the source for a last block. It fades in that, so
  /// that nothing clicks. False when there are too many.
  bool Add(SampleSource& source, const SpeakerGains& gains);
  void Remove(SampleSource& source);
  /// Null: none.
  void SetEffect(SampleEffect* effect) { effect_ = effect; }

  /// A whole block, whose channels are speakers. No source is added or removed meanwhile.
  void Render(SampleBlock& block) override;

  // The engine offers these as well; this game needs none of them.

  /// Off: nothing is sent to the effect any more. What was sent before rings on.
  void SetSends(bool isOn) { hasSends_ = isOn; }
  bool HasSends() const { return hasSends_; }
  /// Sources beside the sounds. Each channel is a speaker's, and is played as it is, without effects.
  void Attach(SampleSource& source) { attached_.push_back(&source); }
  void Detach(SampleSource& source) { std::erase(attached_, &source); }

 private:
  struct Input {
    SampleSource* source;
    const SpeakerGains* gains;
    SpeakerGains reached;  ///< at the end of the last block
  };

  void MixInput(Input& input, SampleBlock& block);
  void AddEffect(SampleBlock& block);
  /// What a source plays now, in `source_`.
  void Ask(SampleSource& source, uint32_t frames);

  std::vector<Input> inputs_;
  uint32_t maxSources_;
  std::vector<SampleSource*> attached_;
  SampleEffect* effect_ = nullptr;
  bool hasSends_ = true;
  SampleBlock source_, sends_, returned_;
  SampleBlock ending_;  ///< the last block of those that were removed
};

constexpr uint32_t kNoChannel = kSpeakers;
/// Which channel each speaker plays of a sound that has 1 to 8; kNoChannel: none. `swapSides` exchanges left and right.
std::array<uint32_t, kSpeakers> SpeakerMap(uint32_t channels, bool swapSides = false);

}  // namespace title
