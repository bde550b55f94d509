/*
 * Keeps a ring of blocks between a decoder and a voice of the engine. Fill and FillSilence write
 * at its front, SetLimit hands whole blocks to the voice, and a slot is free again once the engine
 * has played it. Begin comes first, Close after the last frame. The block counters only grow until
 * the next Begin; their rest by kBlocks is the slot.
 */
#include "title/engine/music/stream_output.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace title {
namespace {

constexpr float kHighest = 2;  // the ratio of an octave

/// For two speakers: the center is heard on both, those in the back on their side. A single speaker has half of each.
void Fold(StreamLevels::Gains& gains, uint32_t channels, uint32_t speakers) {
  constexpr float kFolded = std::numbers::sqrt2_v<float> / 2;
  for (uint32_t channel = 0; channel < channels; ++channel) {
    const auto gain = [&](uint32_t speaker) -> float& { return gains[speaker * channels + channel]; };
    // The engine's order: 2 is the center, 4 and 5 are the rear. A center of 1 alone gives 0.71 on
    // both sides. The low-frequency speaker, 3, is left out.
    const float left = gain(0) + kFolded * (gain(4) + gain(2)), right = gain(1) + kFolded * (gain(5) + gain(2));
    gain(0) = std::min(speakers == 1 ? (left + right) / 2 : left, 1.f);
    gain(1) = std::min(right, 1.f);
  }
}

}  // namespace

bool StreamOutput::Begin(uint32_t channels, uint32_t rate) {
  Stop();
  if (engine_.CreateSourceVoice(&voice_, {audio::SampleType::Pcm16, channels, rate}, kHighest) < 0) return false;
  channels_ = channels;
  submitted_ = filled_ = frames_ = 0;
  isClosed_ = false;
  return true;
}

void StreamOutput::Stop() {
  if (!voice_) return;
  // Has to come before the voice goes, as it knows how much was played.
  position_ = Position();
  std::exchange(voice_, nullptr)->DestroyVoice();
}

void StreamOutput::Fill(StreamDecoder& decoder) {
  std::array<StreamDecoder::Frame, kBlockFrames> frames;
  while (HasRoom()) {
    // At most the rest of the current block, so that the samples never run over its end.
    const uint32_t count = decoder.Decode(std::span(frames).first(kBlockFrames - frames_));
    if (count == 0) return;
    guest::s16* samples = Room();
    // A decoded frame may have more samples than the stream has channels.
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
  // Only whole blocks can be submitted, so 1000 frames become 1024. A block that was begun still
  // has its room.
  FillSilence((Frames() + kBlockFrames - 1) / kBlockFrames * kBlockFrames);
  isClosed_ = true;
}

void StreamOutput::Advance(uint32_t frames) {
  frames_ += frames;
  filled_ += frames_ / kBlockFrames;
  frames_ %= kBlockFrames;
}

void StreamOutput::SetLimit(uint64_t frames) {
  // A limit of 1300 submits two blocks and keeps the rest back. It must not lie beyond Frames(),
  // and a lower one than before does nothing.
  for (; submitted_ < frames / kBlockFrames; ++submitted_) {
    voice_->SubmitSourceBuffer({.data = blocks_[submitted_ % kBlocks].data(),
                                .bytes = kBlockFrames * channels_ * static_cast<uint32_t>(sizeof(guest::s16))});
  }
}

void StreamOutput::SetVolume(int32_t level) {
  if (voice_) voice_->SetVolume(GainOfLevel(level));
}

void StreamOutput::SetLevels(StreamLevels::Gains gains) {
  if (!voice_) return;
  const uint32_t speakers = std::min(speakers_.GetVoiceDetails().inputChannels, StreamLevels::kSpeakers);
  if (speakers <= 2) Fold(gains, channels_, speakers);
  voice_->SetOutputMatrix(channels_, speakers, gains.data());
}

void StreamOutput::SetPitch(int32_t cents) {
  constexpr float kOctave = 1200;
  // 1200 gives 2, which is kHighest, and -1200 gives 0.5.
  if (voice_) voice_->SetFrequencyRatio(std::exp2(static_cast<float>(cents) / kOctave), audio::Apply::OnCommit);
}

}  // namespace title
