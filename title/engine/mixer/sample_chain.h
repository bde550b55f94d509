// What a voice does with its sound on the way to the mix: envelope and volume, band filter, pitch, start delay, pause.
#pragma once

#include "title/engine/mixer/sample_block.h"
#include "title/engine/mixer/sound_settings.h"

namespace title {

class SampleChain : public SampleSource {
 public:
  /// The sound gives as many frames as it is asked for, at a rate of its own.
  explicit SampleChain(SampleSource& sound) : sound_(sound) {}

  /// The sound begins anew: the start delay runs, then the envelope.
  void Start();
  /// Lets the envelope run out, from wherever it is. A start delay ends.
  void Release();
  /// The same, within 128 samples.
  void Stop();
  /// The envelope has run out.
  bool IsFinished() const;

  void SetPaused(bool isPaused);
  void SetVolume(float volume);  ///< without a click while it plays
  void SetPitch(float cents);
  void SetStartDelay(float milliseconds);
  void SetEnvelope(const EnvelopeShape& shape);  ///< from the next start, or for the release, on
  /// What is cut off, as in SoundSettings: 0 and 1 leave the sound as it is.
  void SetBand(float lowCut, float highCut);

  /// At the standard rate.
  void Render(SampleBlock& block) override;

 private:
  SampleSource& sound_;
  bool isPaused_ = false, isFinished_ = false;
  float volume_ = 1;
};

}  // namespace title
