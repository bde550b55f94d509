/*
 * Keeps a six-channel voice supplied with blocks of 256 frames. The constructor submits the first
 * block by hand, because each later one is made when the block before it ends. The sample arrays
 * are touched there before the voice starts, and afterwards just in that callback, so they need no
 * lock; the switch set from outside is atomic.
 */
#include "title/engine/sound/audio_output.h"

#include "title/engine/mixer/mixer.h"
#include "title/engine/mixer/sound_context.h"

namespace title {
namespace {

/// In the engine's order.
constexpr std::array<uint32_t, 6> kSpeakerOrder = {kFrontLeft,    kFrontRight,   kCenter,
                                                   kLowFrequency, kSurroundLeft, kSurroundRight};
constexpr float kHighestRatio = 2;  // of sample rates
constexpr float kSide = 0.7071f;
// One row for each of the two outputs, with inputs in the engine's order: left is front left plus
// 0.7071 of center and of surround left. Low frequencies are left out.
constexpr float kStereo[] = {1, 0, kSide, 0, kSide, 0, /**/ 0, 1, kSide, 0, 0, kSide};

}  // namespace

AudioOutput::AudioOutput(SoundContext& context) : context_(context) {
  audio::XAudio2Create(&engine_);
  engine_->CreateMasteringVoice(&masteringVoice_);
  engine_->CreateSourceVoice(&voice_, {audio::SampleType::Float32, kChannels, audio::kSampleRate}, kHighestRatio, this);
  if (masteringVoice_->GetVoiceDetails().inputChannels == 2) voice_->SetOutputMatrix(kChannels, 2, kStereo);
  SubmitBlock();
  voice_->Start();
}

AudioOutput::~AudioOutput() { engine_->Release(); }

void AudioOutput::SetSampleRate(uint32_t rate) {
  voice_->SetFrequencyRatio(static_cast<float>(rate) / audio::kSampleRate);
}

void AudioOutput::SubmitBlock() {
  std::array<float*, kChannels> channels;
  // The context writes by its own speaker numbers straight into arrays that lie in the engine's
  // order.
  for (uint32_t i = 0; i < kChannels; ++i) channels[kSpeakerOrder[i]] = samples_[i].data();
  if (isEnabled_) {
    context_.Render(channels, kFrames);
  } else {
    // Silence is submitted like any other block: without it no block would end, and the callbacks
    // would stop.
    samples_ = {};
  }

  for (uint32_t frame = 0; frame < kFrames; ++frame) {
    for (uint32_t i = 0; i < kChannels; ++i) block_[frame][i] = samples_[i][frame];
  }
  voice_->SubmitSourceBuffer({&block_, sizeof block_});
}

}  // namespace title
