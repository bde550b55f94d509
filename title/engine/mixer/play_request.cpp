/*
 * Applies a node's settings to a request: some are merged with what came from above, others
 * replace it, and a group stops after the first few.
 */
#include "title/engine/mixer/play_request.h"

#include <utility>

namespace title {

void PlayRequest::Merge(const SoundBank::Sound& own) {
  volume.Merge(own.volume);
  pitch.Merge(own.pitch);
  if (isStaggered) {
    delayBeforeVoice += own.startDelay.offset;
  } else {
    startDelay.Merge(own.startDelay);
  }
  panAmount.Merge(own.panAmount);
  panAngle.Merge(own.panAngle);
  panFocus.Merge(own.panFocus);
  if (own.isGroup) return;

  envelope = own.envelope;
  lowCut.Merge(own.lowCut);
  highCut.Merge(own.highCut);
  for (uint32_t i = 0; i < kSpeakers; ++i) speakers[i].Merge(own.speakers[i]);
  for (uint32_t i = 0; i < kSends; ++i) sends[i].Merge(own.sends[i]);
  limitName = own.limitName;
  limit = own.limit;
  sparesEqual = own.sparesEqual;
  // Added without a sign, so that an overflow wraps around instead of being undefined.
  priority = static_cast<int32_t>(static_cast<uint32_t>(priority) + own.priority);
  priorityDelay = own.priorityDelay;
  priorityStep = own.priorityStep;
  chance = own.chance;
}

}  // namespace title
