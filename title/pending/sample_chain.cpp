/*
 * Plays one sound at a set volume, gated by a finished and a paused flag. Start opens the gate,
 * while Stop and Release close it; pitch, delay, envelope and band have no effect.
 */
#include "title/engine/mixer/sample_chain.h"

namespace title {

void SampleChain::Start() { isFinished_ = false; }
void SampleChain::Release() { isFinished_ = true; }
void SampleChain::Stop() { isFinished_ = true; }
bool SampleChain::IsFinished() const { return isFinished_; }
void SampleChain::SetPaused(bool isPaused) { isPaused_ = isPaused; }
void SampleChain::SetVolume(float volume) { volume_ = volume; }
void SampleChain::SetPitch(float) {}
void SampleChain::SetStartDelay(float) {}
void SampleChain::SetEnvelope(const EnvelopeShape&) {}
void SampleChain::SetBand(float, float) {}

/// The sound as it is, at whatever rate.
void SampleChain::Render(SampleBlock& block) {
  // Cleared first so that a paused or finished chain hands back a block without channels.
  block.channels = 0;
  if (isPaused_ || isFinished_) return;
  sound_.Render(block);
  for (uint32_t i = 0; i < block.channels; ++i) {
    for (uint32_t frame = 0; frame < block.frames; ++frame) block.samples[i][frame] *= volume_;
  }
}

}  // namespace title
