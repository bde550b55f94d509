/*
 * Moves a voice through its phases: Start takes a sound and waits, Begin puts the chain into the
 * mix, and End takes it out, also when Step finds the sound over. The chain is built on sound_, so
 * a playing voice leaves the mix before sound_ is replaced.
 */
#include "title/engine/mixer/voice.h"

#include <algorithm>

namespace title {

void Voice::Start(UniquePtr<SoundData> data) {
  End();
  if (!data) return;
  sound_.Begin(std::move(data));
  // Apply may have come before there was a sound, and the speaker map depends on its channels.
  SetSpeakers();
  phase_ = Phase::Waiting;
}

void Voice::Begin() {
  if (phase_ != Phase::Waiting) return;
  chain_.Start(sound_.Data()->Rate());
  phase_ = mixer_.Add(chain_, gains_) ? Phase::Playing : Phase::Ended;
}

void Voice::End() {
  if (phase_ == Phase::Playing) mixer_.Remove(chain_);
  sound_.Begin(nullptr);
  phase_ = Phase::Ended;
}

void Voice::Reset() {
  End();
  SetPaused(false);
  phase_ = Phase::Idle;
}

void Voice::Release() {
  // A waiting voice isn't in the mix yet, so it has nothing to fade out.
  if (phase_ == Phase::Waiting || isPaused_) End();
  chain_.Release();
}

void Voice::Stop() {
  if (phase_ == Phase::Waiting || isPaused_) End();
  chain_.Stop();
}

void Voice::SetPaused(bool isPaused) {
  isPaused_ = isPaused;
  chain_.SetPaused(isPaused);
}

void Voice::Apply(const PlayRequest& request) {
  SetPaused(request.isPaused);
  chain_.SetPitch(request.pitch.offset);
  chain_.SetStartDelay(request.startDelay.offset);
  chain_.SetEnvelope(request.envelope);
  chain_.SetBand(request.lowCut.offset, 1 - request.highCut.offset);
  chain_.SetVolume(request.volume.offset);
  for (uint32_t i = 0; i < kSpeakers; ++i) speakerLevels_[i] = request.speakers[i].offset;
  channelLevels_ = request.channelLevels;
  swapsSides_ = request.swapsSides;
  for (uint32_t i = 0; i < kEffectSends; ++i) gains_.sends[i] = std::max(0.0f, request.sends[i].offset);
  SetSpeakers();
}

/// Each speaker plays the channel that the sound has for it, and what it was told to play besides.
void Voice::SetSpeakers() {
  if (!sound_.Data()) return;
  // Starts over from the channel levels, so that repeated calls don't add up.
  gains_.speakers = channelLevels_;
  const auto channels = SpeakerMap(sound_.Data()->Channels(), swapsSides_);
  for (uint32_t i = 0; i < kSpeakers; ++i) {
    if (channels[i] != kNoChannel) gains_.speakers[channels[i]][i] += speakerLevels_[i];
  }
}

void Voice::Step() {
  if (phase_ != Phase::Playing || !(chain_.IsFinished() || sound_.IsAtEnd())) return;
  // Asked before End, which forgets the sound and its name.
  if (sound_.IsAtEnd() && sound_.PlayedFrames() == 0) WarnOfDamagedSound(sound_.Data()->Name());
  End();
}

}  // namespace title
