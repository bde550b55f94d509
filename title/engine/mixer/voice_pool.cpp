/*
 * Hands out a fixed number of voices, kept in a free and a taken list. Entries move between them
 * by splice, which leaves them where they are in memory, so pointers to voices stay valid. Taken
 * voices stand in the order they were taken.
 */
#include "title/engine/mixer/voice_pool.h"

#include <algorithm>

namespace title {

VoicePool::VoicePool(Mixer& mixer, uint32_t voices) {
  while (voices--) free_.emplace_back(mixer);
}

List<VoicePool::Entry>::iterator VoicePool::FindToDisplace(const PlayRequest& request) {
  auto found = taken_.end();
  for (auto entry = taken_.begin(); entry != taken_.end(); ++entry) {
    if (entry->isStreamed != request.wave->isStreamed) continue;
    const int32_t priority = entry->voice.Priority();
    // A request of 5 among voices of 5, 3 and 4 finds the first, then the second, and ends with
    // the third.
    if (priority < request.priority || (priority == request.priority && found == taken_.end())) found = entry;
  }
  return found;
}

Voice* VoicePool::Take(const PlayRequest& request, VoiceOwner& owner) {
  if (!free_.empty()) {
    taken_.splice(taken_.end(), free_, free_.begin());
  } else {
    const auto displaced = FindToDisplace(request);
    if (displaced == taken_.end()) return nullptr;
    if (givesWay_) givesWay_(displaced->sound, request.sound);
    displaced->owner->OnVoiceLost();
    displaced->voice.Reset();
    taken_.splice(taken_.end(), taken_, displaced);
  }
  Entry& entry = taken_.back();
  entry.owner = &owner;
  entry.isStreamed = request.wave->isStreamed;
  entry.sound = request.sound;
  entry.voice.SetPriority(request.priority);
  return &entry.voice;
}

void VoicePool::Return(Voice& voice) {
  const auto entry = std::ranges::find_if(taken_, [&](const Entry& taken) { return &taken.voice == &voice; });
  // A voice that is already free is left alone.
  if (entry == taken_.end()) return;
  voice.Reset();
  free_.splice(free_.begin(), taken_, entry);
}

}  // namespace title
