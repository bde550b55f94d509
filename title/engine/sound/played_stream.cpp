/*
 * Turns volumes into levels in tenths of a decibel and runs fades over them. The level comes from
 * the product of the set volume and what the fade leaves of it, so either can change without
 * disturbing the other. Fades move on in Step alone, which also stops the stream once it has
 * failed, faded out or come to an end that counts.
 */
#include "title/engine/sound/played_stream.h"

#include <algorithm>
#include <cmath>

namespace title {
namespace {

constexpr int64_t kFrame = 16667;  // microseconds
constexpr float kInaudible = 0.001f;
constexpr float kLevels = -340;  // tenths of a decibel between the softest volume and the full one

int32_t LevelOfVolume(float volume) {
  // Written as a negation so that a volume that is not a number is silent too.
  if (!(volume >= kInaudible)) return kSilentLevel;
  // Full volume gives -340 + 340 = 0, and half gives -340 + 170 = -170.
  return static_cast<int32_t>(kLevels) - static_cast<int32_t>(kLevels * volume);
}

}  // namespace

void PlayedStream::Play(const StreamPlace& place, const StreamLevels::BySpeaker& levels, float volume,
                        bool stopsAtEnd) {
  isInUse_ = true;
  stopsAtEnd_ = stopsAtEnd;
  // The old fade is dropped before SetVolume, which would otherwise apply what it had left.
  fade_.reset();
  faded_ = 1;
  SetVolume(volume);
  stream_.SetSpeakerLevels(levels);
  stream_.Play(place.path, place.firstSector, place.sectors);
}

void PlayedStream::Stop() {
  isInUse_ = false;
  stream_.Stop();
}

void PlayedStream::SetVolume(float volume) {
  volume_ = volume;
  ApplyVolume();
}

void PlayedStream::ApplyVolume() {
  const int32_t level = LevelOfVolume(volume_ * faded_);
  if (level_ == level) return;
  level_ = level;
  stream_.SetVolume(level);
}

void PlayedStream::FadeIn(int32_t time, int32_t delay) {
  if (time <= 0) return;
  fade_ = {.from = 0, .to = 1, .delay = delay * kFrame, .time = time * kFrame};
  // Silent at once, so nothing is heard during the delay.
  faded_ = 0;
  ApplyVolume();
}

void PlayedStream::FadeOut(int32_t time, int32_t delay) {
  // Starts from what is left now, so a fade out in the middle of a fade in does not jump.
  fade_ = {.from = faded_, .to = 0, .delay = delay * kFrame, .time = time * kFrame};
}

void PlayedStream::Step(uint32_t time) {
  if (!isInUse_) return;
  const Stream::State state = stream_.Status();
  const bool isOver = state == Stream::State::Failed || (state == Stream::State::Ended && stopsAtEnd_);
  if (isOver || (fade_ && !StepFade(time))) Stop();
}

/// False when it has faded out.
bool PlayedStream::StepFade(uint32_t time) {
  if (fade_->delay > 0) {
    fade_->delay -= time;
    return true;
  }
  // The end is noticed one step after it was reached, so the last level is applied before a fade
  // out stops the stream. With a time of 0 this holds at the first step after the delay.
  if (fade_->elapsed >= fade_->time) {
    const bool isOut = fade_->to == 0;
    fade_.reset();
    return !isOut;
  }
  fade_->elapsed = std::min(fade_->elapsed + time, fade_->time);
  faded_ = std::lerp(fade_->from, fade_->to, static_cast<float>(fade_->elapsed) / static_cast<float>(fade_->time));
  ApplyVolume();
  return true;
}

}  // namespace title
