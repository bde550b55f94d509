#include "runtime/audio/mixer.h"

#include "runtime/audio/source_voice.h"

namespace audio {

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
  FinishBlock();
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
  const uint64_t commits = commits_;
  block = {};
  for (auto& slot : voices_) {
    if (SourceVoice* voice = slot) voice->Mix(commits, block);
  }
  ++turns_;
  turns_.notify_all();
}

}  // namespace audio
