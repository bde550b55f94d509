/*
 * Carries queued sample buffers into the mixer's blocks at a chosen speed, volume and output
 * matrix. The title's side fills the queue and raises submitted_; the mixing thread reads from it
 * and raises finished_, so the difference of the two counts is what is queued. For each block, Mix
 * asks the resampler how many frames it needs, draws them from the buffers or fills up with
 * silence, and adds the result by gains that slide from the last block's. Start, Stop and the
 * ratio carry a commit count, by which Mix reads them.
 */
#include "runtime/audio/source_voice.h"

#include <algorithm>

#include "runtime/guest/number.h"

namespace audio {
namespace {

// Keeps the step above zero, so that a voice still moves on: 1024 outputs pass one input frame at
// the mixer's own rate.
constexpr float kMinimumRatio = 1.f / 1024;

uint32_t SampleBytes(SampleType type) { return type == SampleType::Pcm16 ? 2 : 4; }

}  // namespace

SourceVoice::SourceVoice(Mixer& mixer, const WaveFormat& format, float maximumFrequencyRatio, VoiceCallback* callback)
    : mixer_(mixer),
      format_(format),
      frameBytes_(format.channels * SampleBytes(format.type)),
      maximumRatio_(maximumFrequencyRatio),
      callback_(callback),
      resampler_(format.channels, Step(maximumFrequencyRatio)) {
  // Until SetOutputMatrix is called, each channel goes to the output of the same number at full
  // level.
  for (uint32_t channel = 0; channel < format.channels; ++channel) levels_[channel][channel] = 1;
}

// The voice must come from new, and the caller may not use it afterwards. Remove has to return
// first, since until then the mixing thread may be inside Mix.
void SourceVoice::DestroyVoice() {
  mixer_.Remove(this);
  delete this;
}

void SourceVoice::Start(Apply apply) { playing_.Set(true, apply, mixer_.Commits()); }

void SourceVoice::Stop(Apply apply) {
  playing_.Set(false, apply, mixer_.Commits());
  // A block that began earlier may still be playing the voice. A stop that waits for a commit has
  // nothing to wait for yet.
  if (apply == Apply::Now) mixer_.FinishBlock();
}

Result SourceVoice::SubmitSourceBuffer(const Buffer& buffer) {
  // Only whole frames are taken: 3 bytes of 16-bit stereo, with 4 bytes to a frame, are refused.
  if (!buffer.data || buffer.bytes == 0 || buffer.bytes % frameBytes_) return kInvalidArgument;
  // The counts run on and only their remainder picks a slot, so a full queue and an empty one stay
  // distinct.
  if (submitted_ - finished_ == queue_.size()) return kNoResources;
  queue_[submitted_ % queue_.size()] = buffer;
  // Raised after the slot is written, because this is what shows the buffer to the mixing thread.
  // The samples aren't copied and must stay until the buffer is finished.
  ++submitted_;
  return kOk;
}

void SourceVoice::FlushSourceBuffers() {
  // From here on Mix returns early, and once FinishBlock has seen out a block already begun, the
  // mixing thread's fields can be changed here.
  flushing_ = true;
  mixer_.FinishBlock();
  finished_ = submitted_.load();
  // Otherwise the next buffer would start as far in as the dropped one had got.
  framesRead_ = 0;
  resampler_.Reset();
  flushing_ = false;
}

VoiceState SourceVoice::GetState() const {
  // Read the other way round, 3 submitted and then 4 finished would give 4294967295 queued
  // buffers.
  const uint32_t finished = finished_;  // first: it never passes what is submitted
  return {submitted_ - finished, samplesPlayed_};
}

// The upper bound is the ratio for which the constructor sized the resampler; a faster one would
// need more input than it has room for.
void SourceVoice::SetFrequencyRatio(float ratio, Apply apply) {
  // In this order a ratio that is no number becomes the smallest.
  ratio_.Set(std::min(std::max(kMinimumRatio, ratio), maximumRatio_), apply, mixer_.Commits());
}

Result SourceVoice::SetOutputMatrix(uint32_t sourceChannels, uint32_t destinationChannels, const float* levels) {
  if (sourceChannels != format_.channels || destinationChannels > kMaximumChannels) return kInvalidArgument;
  for (uint32_t to = 0; to < kMaximumChannels; ++to) {
    for (uint32_t from = 0; from < sourceChannels; ++from) {
      // Outputs past those given are silenced, so that nothing of an earlier matrix stays. With 6
      // sources, the level from source 2 to output 1 is levels[8].
      levels_[to][from] = to < destinationChannels ? levels[to * sourceChannels + from] : 0;
    }
  }
  return kOk;
}

void SourceVoice::Mix(uint64_t commits, Block& mix) {
  if (flushing_ || !playing_.Get(commits)) {
    // The queue and the resampler stay where they are, so a later start goes on at the next frame,
    // without a slide from gains no longer heard.
    starting_ = true;
    return;
  }

  const double step = Step(ratio_.Get(commits));
  ReadBuffers(resampler_.FramesWanted(step));
  resampler_.Read(step, samples_);

  const float volume = volume_;
  for (uint32_t to = 0; to < kMaximumChannels; ++to) {
    for (uint32_t from = 0; from < format_.channels; ++from) {
      const float gain = volume * levels_[to][from];
      const float before = starting_ ? gain : gains_[to][from];
      gains_[to][from] = gain;
      // A gain that has just become 0 still needs this block to slide down.
      if (gain == 0 && before == 0) continue;
      const float slope = (gain - before) / kBlockFrames;
      // From 1 to 0, the first frame gets 255/256 and the last exactly 0, where the next block
      // takes over.
      for (size_t i = 0; i < kBlockFrames; ++i) mix[to][i] += samples_[from][i] * (before + slope * (i + 1));
    }
  }
  starting_ = false;
}

void SourceVoice::FadeOut(uint64_t commits, Block& mix) {
  // Mix may finish buffers here too, and the callback must not hear of them.
  callback_ = nullptr;
  if (submitted_ != finished_) volume_ = 0;  // otherwise the sound's end still has to leave the resampler
  Mix(commits, mix);
}

// Input frames for each output frame: a 24 kHz voice at ratio 2 in a 48 kHz mix has a step of 1.
double SourceVoice::Step(float ratio) const {
  return static_cast<double>(ratio) * format_.samplesPerSecond / kSampleRate;
}

void SourceVoice::ReadBuffers(size_t frames) {
  // One block can span several buffers: 256 frames from buffers of 100 take two whole ones and 56
  // frames of the third.
  while (frames > 0 && finished_ != submitted_) {
    const Buffer& buffer = queue_[finished_ % queue_.size()];
    const size_t count = std::min<size_t>(frames, buffer.bytes / frameBytes_ - framesRead_);
    const uint8_t* data = static_cast<const uint8_t*>(buffer.data) + framesRead_ * frameBytes_;
    if (format_.type == SampleType::Pcm16) {
      ReadSamples(reinterpret_cast<const guest::s16*>(data), count, 1.f / 32768);
    } else {
      ReadSamples(reinterpret_cast<const guest::f32*>(data), count, 1);
    }
    frames -= count;
    framesRead_ += count;
    samplesPlayed_ += count;
    if (framesRead_ == buffer.bytes / frameBytes_) FinishBuffer();
  }
  // When the queue runs dry the resampler still gets all it asked for; this silence isn't counted
  // as played.
  resampler_.AddSilence(frames);
}

template <class Sample>
void SourceVoice::ReadSamples(const Sample* samples, size_t frames, float scale) {
  for (uint32_t channel = 0; channel < format_.channels; ++channel) {
    float* tail = resampler_.Tail(channel);
    for (size_t i = 0; i < frames; ++i) tail[i] = samples[i * format_.channels + channel] * scale;
  }
  // Moves the tail of all channels at once, so it has to follow the last channel's samples.
  resampler_.AddFrames(frames);
}

void SourceVoice::FinishBuffer() {
  // A copy, because the slot may be filled anew once finished_ goes up. That comes before the
  // callback, which can therefore submit into the freed slot.
  const Buffer buffer = queue_[finished_ % queue_.size()];
  framesRead_ = 0;
  ++finished_;
  if (!callback_) return;
  callback_->OnBufferEnd(buffer.context);
  if (buffer.endOfStream) callback_->OnStreamEnd();
}

}  // namespace audio
