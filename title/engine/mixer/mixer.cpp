/*
 * Mixes sources into one block for the speakers. Each input is rendered into the shared source_
 * and added by MixInput with gains that slide, within a block, from those last reached to those
 * now wanted. Removed inputs leave a last fading block in ending_, attached sources are added as
 * they are, and the effect comes last because it needs the sends of all inputs.
 */
#include "title/engine/mixer/mixer.h"

#include <algorithm>
#include <cmath>

namespace title {
namespace {

constexpr float kInaudible = 0.00001f;

using Samples = std::array<float, SampleBlock::kMaxFrames>;

/// Adds what one channel plays on another. The gain goes from where it was to where it shall be.
void AddSamples(SampleBlock& to, uint32_t channel, const Samples& from, float before, float gain) {
  Samples& sum = to.samples[channel];
  // Samples of an inactive channel are left over from earlier, so the first to add to it clears
  // it.
  if (!to.isActive[channel]) sum.fill(0);
  to.isActive[channel] = true;
  if (gain == before) {
    for (uint32_t i = 0; i < sum.size(); ++i) sum[i] += from[i] * gain;
  } else {
    const float step = (gain - before) / sum.size();
    // The slide ends one step short of the new gain, where the next block takes over. From 0 to 1
    // in four samples it would be 0, 0.25, 0.5, 0.75.
    for (int i = 0; i < static_cast<int>(sum.size()); ++i) sum[i] += from[i] * (before + step * i);
  }
}

void AddBlock(const SampleBlock& from, SampleBlock& to) {
  for (uint32_t channel = 0; channel < kSpeakers; ++channel) {
    if (from.isActive[channel]) AddSamples(to, channel, from.samples[channel], 1, 1);
  }
}

/// A gain that stays as low as this isn't worth its work.
bool IsSilent(float before, float gain) { return gain == before && std::abs(gain) < kInaudible; }

}  // namespace

Mixer::Mixer(uint32_t maxSources) : maxSources_(maxSources) { inputs_.reserve(maxSources); }

bool Mixer::Add(SampleSource& source, const SpeakerGains& gains) {
  if (inputs_.size() == maxSources_) return false;
  // Only pointers are kept, so the source and its gains must outlive the input. Changes to the
  // gains are picked up by the next block.
  inputs_.push_back({&source, &gains, {}});
  return true;
}

void Mixer::Remove(SampleSource& source) {
  static constexpr SpeakerGains kSilence;
  const auto input = std::ranges::find(inputs_, &source, &Input::source);
  if (input == inputs_.end()) return;
  input->gains = &kSilence;
  // Asks the source for one more block and lets it slide to silence, for a sudden end would click.
  // So the source must still be able to render here. The next Render plays the result.
  MixInput(*input, ending_);
  inputs_.erase(input);
}

void Mixer::Render(SampleBlock& block) {
  block.channels = kSpeakers;
  block.isActive = {};
  for (Input& input : inputs_) MixInput(input, block);
  AddBlock(ending_, block);
  ending_.isActive = {};

  for (SampleSource* source : attached_) {
    Ask(*source, block.frames);
    if (source_.channels) AddBlock(source_, block);
  }

  if (effect_) AddEffect(block);
  sends_.isActive = {};  // whoever is removed until the next block adds to that one's
}

void Mixer::AddEffect(SampleBlock& block) {
  // Without sends the effect gets silence but is still rendered, so what it has yet to give back
  // is heard.
  if (!hasSends_) sends_.isActive = {};
  sends_.frames = returned_.frames = block.frames;
  sends_.channels = kEffectSends;
  returned_.channels = 0;
  returned_.isActive = {};
  effect_->Render(sends_, returned_);
  AddBlock(returned_, block);
}

void Mixer::Ask(SampleSource& source, uint32_t frames) {
  source_.frames = frames;
  // Cleared for each source: one that leaves this at zero has nothing to play. The result has to
  // be used before the next source is asked.
  source_.channels = 0;
  source_.isActive = {};
  source.Render(source_);
}

void Mixer::MixInput(Input& input, SampleBlock& block) {
  Ask(*input.source, block.frames);
  if (source_.channels == 0) return;  // it comes back as loud as it was

  const auto add = [&](SampleBlock& to, uint32_t channel, uint32_t from, float& reached, float gain) {
    // Leaves out pairs that were and stay silent. A gain that falls to zero differs from the one
    // reached, so its slide is still played.
    if (IsSilent(reached, gain)) return;
    AddSamples(to, channel, source_.samples[from], reached, gain);
    reached = gain;
  };
  for (uint32_t from = 0; from < std::min<uint32_t>(source_.channels, kSpeakers); ++from) {
    if (!source_.isActive[from]) continue;
    for (uint32_t speaker = 0; speaker < kSpeakers; ++speaker) {
      add(block, speaker, from, input.reached.speakers[from][speaker], input.gains->speakers[from][speaker]);
    }
  }
  // The sends hear the first channel only, whatever the source has besides.
  if (!source_.isActive[0]) return;
  for (uint32_t send = 0; send < kEffectSends; ++send) {
    add(sends_, send, 0, input.reached.sends[send], input.gains->sends[send]);
  }
}

std::array<uint32_t, kSpeakers> SpeakerMap(uint32_t channels, bool swapSides) {
  constexpr uint32_t kNone = kNoChannel;
  constexpr std::array<uint32_t, kSpeakers> kMaps[] = {
      {0, 0, 0, 0, 0, 0, 0, 0},
      {0, 1, 0, 1, kNone, kNone, 0, 1},
      {0, 1, kNone, kNone, kNone, 2, kNone, kNone},
      {0, 1, 2, 3, kNone, kNone, kNone, kNone},
      {0, 1, 2, 3, kNone, 4, kNone, kNone},
      {0, 1, 2, 3, 4, 5, kNone, kNone},
      {0, 1, 2, 3, 4, 5, 6, kNone},
      {0, 1, 2, 3, 4, 5, 6, 7},
  };
  // Gives the source's channel for each speaker. The count must be 1 to 8, as it picks the row; a
  // single channel goes to all speakers.
  std::array<uint32_t, kSpeakers> map = kMaps[channels - 1];
  if (swapSides) {
    std::swap(map[kFrontLeft], map[kFrontRight]);
    std::swap(map[kSurroundLeft], map[kSurroundRight]);
    // Without a channel for the right one, a swap would only move the sound to the other speaker.
    if (map[kBackRight] != kNone) std::swap(map[kBackLeft], map[kBackRight]);
  }
  return map;
}

}  // namespace title
