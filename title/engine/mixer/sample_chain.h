// What a voice does with its sound on the way to the mix: envelope and volume, band filter, pitch, start delay, pause.
#pragma once

#include <array>
#include <optional>

#include "title/engine/mixer/band_filter.h"
#include "title/engine/mixer/envelope.h"
#include "title/engine/mixer/rate_converter.h"
#include "title/engine/mixer/sample_block.h"
#include "title/engine/mixer/sound_settings.h"

namespace title {

class SampleChain : public SampleSource {
 public:
  /// The sound gives as many frames as it is asked for, at a rate of its own.
  explicit SampleChain(SampleSource& sound) : sound_(sound) {}
  SampleChain(const SampleChain&) = delete;

  /// A sound of this rate begins: the start delay runs, then the envelope.
  void Start(uint32_t rate);
  /// Lets the envelope run out, from wherever it is. A start delay ends.
  void Release();
  /// The same, within 128 samples.
  void Stop();
  /// The envelope has run out.
  bool IsFinished() const { return envelope_.IsFinished(); }

  void SetPaused(bool isPaused) { isPaused_ = isPaused; }
  void SetVolume(float volume) { envelope_.SetVolume(volume, isPaused_); }  ///< without a click while it plays
  void SetPitch(float cents);
  void SetStartDelay(float milliseconds) { startDelay_ = milliseconds; }
  void SetEnvelope(const EnvelopeShape& shape) { envelope_.SetShape(shape); }  ///< from the next start, or release, on
  /// What is heard of the spectrum, on the scale of SoundSettings: from 0 to 1 is all of it.
  void SetBand(float lowest, float highest);

  /// At the standard rate.
  void Render(SampleBlock& block) override;

 private:
  /// The sound with its envelope, and without what the filter takes.
  struct Shaped : SampleSource {
    explicit Shaped(SampleChain& chain) : chain(chain) {}
    void Render(SampleBlock& block) override { chain.RenderShaped(block); }
    SampleChain& chain;
  };
  void RenderShaped(SampleBlock& block);
  void DesignFilter();

  SampleSource& sound_;
  Shaped shaped_{*this};
  float rate_ = SampleBlock::kStandardRate;
  bool isPaused_ = false;

  Envelope envelope_;
  float lowest_ = 0, highest_ = 1;
  std::optional<BandFilter> filter_;
  std::array<BandFilter::History, SampleBlock::kMaxChannels> histories_;
  double pitch_ = 1;  ///< factor of the frequency
  RateConverter rateConverter_;

  float startDelay_ = 0;
  bool isDelayed_ = false;
  uint32_t delayedFrames_ = 0;
};

}  // namespace title
