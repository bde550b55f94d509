/*
 * Adds up the voices in its slots without a lock. `turns_` is odd while a block is being mixed,
 * which lets Remove wait until its voice is out of use. What a removed voice still has to fade out
 * goes into a list of tails, which the next block takes whole.
 */
#include "runtime/audio/mixer.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "runtime/audio/source_voice.h"

namespace audio {

Mixer::~Mixer() {
  for (std::unique_ptr<Tail> tail(tails_); tail; tail.reset(tail->next)) {
  }
}

bool Mixer::Add(SourceVoice* voice) {
  for (auto& slot : voices_) {
    SourceVoice* none = nullptr;
    if (slot.compare_exchange_strong(none, voice)) return true;
  }
  return false;
}

void Mixer::Remove(SourceVoice* voice) {
  for (auto& slot : voices_) {
    if (slot == voice) slot = nullptr;
  }
  // The mixing thread may have read the slot before it was cleared. After this wait no block uses
  // the voice.
  FinishBlock();
  Tail* tail = new Tail;
  voice->FadeOut(commits_, tail->samples);
  tail->next = tails_;
  // A failed exchange puts the new head into `tail->next`, so the next try links to it.
  while (!tails_.compare_exchange_weak(tail->next, tail)) {
  }
}

void Mixer::DestroyVoices() {
  for (auto& slot : voices_) {
    if (SourceVoice* voice = slot) voice->DestroyVoice();
  }
}

void Mixer::FinishBlock() const {
  const uint32_t turn = turns_;
  if (turn % 2) turns_.wait(turn);
}

void Mixer::Mix(Block& block) {
  ++turns_;
  // Read once, so that a commit during the block reaches all voices in the next one.
  const uint64_t commits = commits_;
  block = {};
  for (auto& slot : voices_) {
    if (SourceVoice* voice = slot) voice->Mix(commits, block);
  }
  for (std::unique_ptr<Tail> tail(tails_.exchange(nullptr)); tail; tail.reset(tail->next)) {
    for (uint32_t channel = 0; channel < kMaximumChannels; ++channel) {
      std::ranges::transform(block[channel], tail->samples[channel], block[channel].begin(), std::plus());
    }
  }
  ++turns_;
  turns_.notify_all();
  limiter_.Apply(block);
}

}  // namespace audio
