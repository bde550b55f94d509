#include "title/engine/music/stream_output.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace title {
namespace {

constexpr uint32_t kSpeakers = 6;  // front left and right, center, low frequency, back left and right
constexpr std::array<uint32_t, 5> kSpeakerOfLevel{0, 1, 4, 5, 2};

float Gain(int32_t level) {
  return level > StreamOutput::kSilence ? std::pow(10.f, static_cast<float>(level) / 200) : 0;
}

/// The center and the speakers in the back are heard on both sides, and on theirs.
void FoldToStereo(std::span<float> gains, uint32_t channels) {
  constexpr float kFolded = std::numbers::sqrt2_v<float> / 2;
  for (uint32_t channel = 0; channel < channels; ++channel) {
    const auto gain = [&](uint32_t speaker) -> float& { return gains[speaker * channels + channel]; };
    gain(0) = std::min(gain(0) + kFolded * (gain(4) + gain(2)), 1.f);
    gain(1) = std::min(gain(1) + kFolded * (gain(5) + gain(2)), 1.f);
  }
}

}  // namespace

bool StreamOutput::Begin(uint32_t channels, uint32_t rate) {
  Stop();
  if (engine_.CreateSourceVoice(&voice_, {audio::SampleType::Pcm16, channels, rate}, 1) < 0) return false;
  channels_ = channels;
  submitted_ = filled_ = frames_ = 0;
  isClosed_ = false;
  SetVolume(volume_);
  ApplyLevels();
  return true;
}

void StreamOutput::Stop() {
  if (!voice_) return;
  position_ = Position();
  std::exchange(voice_, nullptr)->DestroyVoice();
}

void StreamOutput::Fill(StreamDecoder& decoder) {
  std::array<StreamDecoder::Frame, kBlockFrames> frames;
  while (HasRoom()) {
    const uint32_t count = decoder.Decode(std::span(frames).first(kBlockFrames - frames_));
    if (count == 0) return;
    guest::s16* samples = Room();
    for (uint32_t i = 0; i < count; ++i) samples = std::copy_n(frames[i].begin(), channels_, samples);
    Advance(count);
  }
}

void StreamOutput::FillSilence(uint64_t end) {
  while (Frames() < end && HasRoom()) {
    const auto count = static_cast<uint32_t>(std::min<uint64_t>(end - Frames(), kBlockFrames - frames_));
    std::fill_n(Room(), count * channels_, 0);
    Advance(count);
  }
}

void StreamOutput::Close() {
  FillSilence((Frames() + kBlockFrames - 1) / kBlockFrames * kBlockFrames);
  isClosed_ = true;
}

void StreamOutput::Advance(uint32_t frames) {
  frames_ += frames;
  filled_ += frames_ / kBlockFrames;
  frames_ %= kBlockFrames;
}

void StreamOutput::SetLimit(uint64_t frames) {
  for (; submitted_ < frames / kBlockFrames; ++submitted_) {
    voice_->SubmitSourceBuffer({.data = blocks_[submitted_ % kBlocks].data(),
                                .bytes = kBlockFrames * channels_ * static_cast<uint32_t>(sizeof(guest::s16))});
  }
}

void StreamOutput::SetVolume(int32_t volume) {
  volume_ = volume;
  if (voice_) voice_->SetVolume(Gain(volume));
}

void StreamOutput::SetSpeakerLevels(const SpeakerLevels& levels) {
  levels_ = levels;
  if (voice_) ApplyLevels();
}

/// Of two channels the left one plays on the speakers of the left, the right one on the others, both in the center.
void StreamOutput::ApplyLevels() {
  const bool isStereo = channels_ == 2;
  std::array<float, kSpeakers * StreamHeader::kMaxChannels> gains{};  // by speaker, then channel
  for (uint32_t i = 0; i < levels_.size(); ++i) {
    float* speaker = &gains[kSpeakerOfLevel[i] * channels_];
    const bool isCenter = i == 4;
    for (uint32_t channel = 0; channel < channels_; ++channel) {
      if (!isStereo || isCenter || i % 2 == channel)
        speaker[channel] = Gain(levels_[i]) / (isStereo && isCenter ? 2 : 1);
    }
  }
  const uint32_t speakers = speakers_.GetVoiceDetails().inputChannels;
  if (speakers == 2) FoldToStereo(gains, channels_);
  voice_->SetOutputMatrix(channels_, std::min(speakers, kSpeakers), gains.data());
}

}  // namespace title
