// What the game asks of its effects.
#include <algorithm>

#include "title/engine/mixer/pan.h"
#include "title/engine/sound/sound_queue.h"

namespace title {
namespace {

SndRequest* Post(Sound sound, float gain, const SoundQueue::Wishes& wishes) {
  SoundQueue* queue = SoundQueueGet();
  // During a pause a request gets through only with isKept. The caller gets null, or false where
  // it returns bool, just as without a queue or for kNoSound.
  if (!queue || sound == kNoSound || (SndIsPaused() && !wishes.isKept)) return nullptr;
  return queue->Post(sound, gain, wishes);
}

}  // namespace

bool SndPlay(Sound sound) { return SndPlayGain(sound, 1); }
bool SndPlayGain(Sound sound, float gain) { return Post(sound, gain, {}); }
bool SndPlayFixedGains(Sound sound) { return Post(sound, 1, {.isEven = true}); }
void SndPlayWhilePaused(Sound sound) { Post(sound, 1, {.isKept = true}); }
SndRequest* SndPlayNoCheck(Sound sound) { return SndPlayHandle(sound, 1); }
// Calls that hand out the request mark it as held; the caller gives it back with SndRelease.
SndRequest* SndPlayHandle(Sound sound, float gain) { return Post(sound, gain, {.isHeld = true}); }

void SndStop(Sound sound) {
  if (SoundQueue* queue = SoundQueueGet()) queue->Stop(sound);
}

void SndStopVoices() {
  if (SoundQueue* queue = SoundQueueGet()) queue->StopVoices();
}

void SndRelease(Ptr<SndRequest>& sound) {
  SoundQueue* queue = SoundQueueGet();
  if (queue && sound) queue->Release(*sound);
  // Cleared even without a queue, so the caller is left with no pointer to a released request, and
  // a second call does nothing.
  sound = nullptr;
}

bool SndSetEffectFlag(bool on) {
  SoundQueue* queue = SoundQueueGet();
  return queue && queue->SetMuted(on);
}

// Needs no queue, unlike the other calls here.
void SndSetEffectsVolume(float volume) { SoundQueue::SetEffectsVolume(volume); }

bool SndSetVolume(SndRequest* sound, float gain) {
  SoundQueue* queue = SoundQueueGet();
  return queue && sound && queue->SetVolume(*sound, gain);
}

bool SndSetParam(SndRequest* sound, uint32_t value) {
  constexpr uint32_t kWhole = 1000;
  SoundQueue* queue = SoundQueueGet();
  // Values count in thousandths: 250 becomes 0.25, and 5000 is cut to 1000, which gives 1.
  return queue && sound && queue->SetControl(*sound, std::min(value, kWhole) / float{kWhole});
}

bool SndSetPan(SndRequest* sound, float right, float back) {
  SoundQueue* queue = SoundQueueGet();
  return queue && sound && queue->SetLevels(*sound, PanGains4(right, -back));
}

bool SndSetPanFromPosition(SndRequest* sound, const Vec3& position) {
  constexpr float kScale = 0.01f;
  // A distance of 50 becomes 0.5, and from 100 on the pan stays at its limit. Height plays no
  // part: y is not read.
  const auto part = [](float distance) { return std::clamp(distance * kScale, -1.f, 1.f); };
  return SndSetPan(sound, part(position.x), part(position.z));
}

Sound SndDataFindId(const char* name) {
  const SoundQueue* queue = SoundQueueGet();
  return queue ? queue->FindByName(name) : kNoSound;
}

}  // namespace title
