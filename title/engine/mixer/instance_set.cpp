/*
 * Keeps the list of sounds that are delayed, starting, playing or fading, and leads each from its
 * request to the end of its voice. Start checks the limit for the name, then either sets a start
 * time or has Begin fetch the data and take a voice. BeginWaiting lets the waiting voices of one
 * play go together. Step has to be called again and again: it begins what is due, raises
 * priorities and erases what has ended, while Release and Stop only mark an instance and tell its
 * voice. Times are frames of the sound context's clock.
 */
#include "title/engine/mixer/instance_set.h"

#include <algorithm>

#include "title/engine/mixer/pan.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/mixer/sound_player.h"

namespace title {
namespace {

constexpr float kFramesPerMillisecond = SampleBlock::kStandardRate / 1000;

}  // namespace

// The filter is asked right before the act, one instance after the other, so the act may change
// what the filter looks at. It must not add or remove instances, since the loop is still walking
// the list.
template <class Filter, class Act>
void InstanceSet::ForEach(const Filter& filter, const Act& act) {
  for (Instance& instance : instances_) {
    if (filter(instance)) act(instance);
  }
}

bool InstanceSet::Start(const PlayRequest& request) {
  if (!MakeRoom(request)) return false;
  Instance& instance = instances_.emplace_back(request);
  // Counted from the request, so a delay before the voice uses up part of this time.
  if (request.priorityStep) instance.priorityTime = In(request.priorityDelay);
  if (request.delayBeforeVoice > 0) {
    instance.startTime = In(request.delayBeforeVoice);
    return true;
  }
  if (Begin(instance)) return true;
  // The caller learns of the failure from the result, so nothing may stay behind. The new instance
  // is still the last one.
  instances_.pop_back();
  return false;
}

/// Among too many sounds of one name the one of least weight gives way, the oldest of several: that may be the new one.
bool InstanceSet::MakeRoom(const PlayRequest& request) {
  if (request.limitName.empty()) return true;
  uint32_t count = 0;
  Instance* weakest = nullptr;
  const auto counts = [&](const Instance& instance) {
    // What waits for its delay has no voice yet, and what was stopped is only fading, so neither
    // takes up a place.
    return instance.voice && !instance.isStopped && instance.request.limitName == request.limitName;
  };
  ForEach(counts, [&](Instance& instance) {
    ++count;
    // Strictly less, so that among equal priorities the first one found stays chosen, which is the
    // oldest.
    if (!weakest || instance.voice->Priority() < weakest->voice->Priority()) weakest = &instance;
  });
  if (!weakest || count < request.limit) return true;

  const int32_t priority = weakest->voice->Priority();
  // With a limit of 2 and voices of priorities 10 and 12, a request of 11 ends the one of 10, and
  // a request of 9 is refused. A request of 10 wins as well, unless it spares equals.
  const bool isRefused = priority > request.priority || (priority == request.priority && request.sparesEqual);
  if (givesWay_) givesWay_(isRefused ? request.sound : weakest->request.sound, request.sound);
  if (isRefused) return false;
  Stop(*weakest);
  return true;
}

bool InstanceSet::Begin(Instance& instance) {
  // Cleared before anything can fail: an instance that has neither a start time nor a voice is
  // erased by Step.
  instance.startTime.reset();
  const SoundBank::Wave& wave = *instance.request.wave;
  const bool loopsFirst = instance.request.loopsFirstChunk;
  auto data = wave.isStreamed ? streams_.Open(wave, instance.request.bank->PlaceOf(wave), loopsFirst)
                              : ReadSound(wave, loopsFirst);
  if (!data) return false;
  // Taken only once there is data, because taking a voice can cost a weaker sound its own.
  instance.voice = voices_.Take(instance.request, instance);
  if (!instance.voice) return false;
  Apply(instance);
  instance.voice->Start(std::move(data));
  return true;
}

/// The voice hears the direction as levels of its speakers. However wrong a bank is, it doesn't deafen anybody.
void InstanceSet::Apply(Instance& instance) {
  constexpr float kLoudest = 4;
  // The limits and the direction go into a copy, so the instance keeps what was asked for.
  PlayRequest request = instance.request;
  request.volume.offset = std::clamp(request.volume.offset, -kLoudest, kLoudest);
  for (Parameter& send : request.sends) send.offset = std::min(send.offset, 1.f);
  if (request.panAmount.offset != 0) {
    const auto gains = PanToSpeakers(request.panAngle.offset, request.panFocus.offset);
    // An amount of 0.5 and a gain of 0.8 add 0.4 to the level that the speaker has anyway.
    for (uint32_t i = 0; i < gains.size(); ++i) request.speakers[i].offset += request.panAmount.offset * gains[i];
  }
  instance.voice->Apply(request);
  // The raise is kept apart from the request, so it outlasts an Update that brings the plain
  // priority again.
  instance.voice->SetPriority(request.priority + instance.addedPriority);
}

void InstanceSet::Update(const PlayRequest& request) {
  const auto isOfNode = [&](const Instance& instance) {
    return instance.IsOf(request.node, request.player) && !instance.isStopped;
  };
  ForEach(isOfNode, [&](Instance& instance) {
    const uint32_t play = instance.request.play;
    // A sound still in its delay takes the new request too, and Begin applies it later. Its start
    // time and the time of its raise stay as they were.
    instance.request = request;
    instance.request.play = play;
    if (instance.voice) Apply(instance);
  });
}

void InstanceSet::Release(Instance& instance) {
  instance.startTime.reset();
  if (instance.voice) instance.voice->Release();
}

void InstanceSet::Stop(Instance& instance) {
  instance.startTime.reset();
  instance.isStopped = true;
  if (instance.voice) instance.voice->Stop();
}

void InstanceSet::Release(uint32_t node, const SoundPlayer* player) {
  ForEach([=](const Instance& instance) { return instance.IsOf(node, player); },
          [](Instance& instance) {
            Release(instance);
            // Without its node the fading sound is out of reach of later calls for that node,
            // which can start anew meanwhile.
            instance.request.node = 0;
          });
}

void InstanceSet::Stop(uint32_t node, const SoundPlayer* player) {
  ForEach([=](const Instance& instance) { return instance.IsOf(node, player); },
          [](Instance& instance) {
            Stop(instance);
            instance.request.node = 0;
          });
}

void InstanceSet::StopPlay(uint32_t play) {
  ForEach([=](const Instance& instance) { return instance.request.play == play; },
          [](Instance& instance) { Stop(instance); });
}

bool InstanceSet::IsPlaying(uint32_t node, const SoundPlayer* player) const {
  return std::ranges::any_of(instances_, [=](const Instance& instance) {
    return instance.IsOf(node, player) && (instance.voice || instance.IsWaiting());
  });
}

bool InstanceSet::IsPlaying(uint32_t node, uint32_t play) const {
  return std::ranges::any_of(instances_, [=](const Instance& instance) {
    return instance.request.node == node && instance.request.play == play && (instance.voice || instance.IsWaiting());
  });
}

InstanceSet::Phase InstanceSet::PhaseOf(const SoundPlayer& player) const {
  Phase phase = Phase::Silent;
  for (const Instance& instance : instances_) {
    if (instance.request.player != &player) continue;
    // One playing voice decides for the whole player, so the search ends here. Anything less only
    // counts if no such voice follows.
    if (instance.voice && instance.voice->State() == Voice::Phase::Playing) return Phase::Sounding;
    if (instance.voice || instance.IsWaiting()) phase = Phase::Starting;
  }
  return phase;
}

const Voice* InstanceSet::OldestOf(const SoundPlayer& player) const {
  for (const Instance& instance : instances_) {
    if (instance.request.player == &player && instance.voice) return instance.voice;
  }
  return nullptr;
}

const Voice* InstanceSet::NewestOf(const SoundPlayer& player) const {
  const Voice* newest = nullptr;
  for (const Instance& instance : instances_) {
    if (instance.request.player == &player && instance.voice) newest = instance.voice;
  }
  return newest;
}

SoundTime InstanceSet::LongestOf(const SoundPlayer& player) const {
  SoundTime longest;
  for (const Instance& instance : instances_) {
    if (instance.request.player != &player || !instance.voice) continue;
    longest = std::max(longest, instance.request.wave->Length());
  }
  return longest;
}

void InstanceSet::SetPaused(const SoundPlayer& player, bool isPaused) {
  ForEach([&](const Instance& instance) { return instance.request.player == &player; },
          [=](Instance& instance) {
            // Kept in the request as well, since a delayed sound has no voice to tell yet and
            // Begin hands the request to its voice.
            instance.request.isPaused = isPaused;
            if (instance.voice) instance.voice->SetPaused(isPaused);
          });
}

void InstanceSet::ReleasePlayer(const SoundPlayer& player, bool isAtOnce) {
  ForEach([&](const Instance& instance) { return instance.request.player == &player; },
          [=](Instance& instance) {
            // Step calls the player when a voice has failed, so no pointer to it may stay in a
            // sound that outlives it.
            instance.request.player = nullptr;
            isAtOnce ? Stop(instance) : Release(instance);
          });
}

void InstanceSet::StopAll() {
  for (Instance& instance : instances_) Stop(instance);
}

void InstanceSet::StopBank(const SoundBank& bank) {
  ForEach([&](const Instance& instance) { return instance.request.bank == &bank; },
          [this](Instance& instance) {
            // Giving the voice back, instead of stopping it, leaves no fading voice that would
            // still need the bank's waves. It comes before the erasing, which loses the pointer to
            // the voice.
            if (instance.voice) voices_.Return(*instance.voice);
          });
  std::erase_if(instances_, [&](const Instance& instance) { return instance.request.bank == &bank; });
}

void InstanceSet::BeginWaiting() {
  const auto isWaiting = [](const Instance& instance) {
    return instance.voice && instance.voice->State() == Voice::Phase::Waiting;
  };
  ForEach(isWaiting, [&](Instance& instance) {
    // The instance itself is among those asked. If one of three sounds of a play still lacks its
    // data, none of the three begins.
    const bool canBegin = std::ranges::none_of(instances_, [&](const Instance& other) {
      return isWaiting(other) && other.request.play == instance.request.play && !other.voice->CanBegin();
    });
    if (canBegin) instance.voice->Begin();
  });
}

void InstanceSet::Step() {
  const uint64_t now = clock_.Time();
  for (auto instance = instances_.begin(); instance != instances_.end();) {
    // Without a voice the raise stays pending, and a voice that begins further down gets it in a
    // later step.
    if (instance->voice && instance->priorityTime && now >= *instance->priorityTime) {
      instance->priorityTime.reset();
      instance->addedPriority = instance->request.priorityStep;
      instance->voice->SetPriority(instance->request.priority + instance->addedPriority);
    }
    if (instance->IsWaiting()) {
      // When Begin fails there is no voice either, so control falls through to the erasing.
      if (now < *instance->startTime || Begin(*instance)) {
        ++instance;
        continue;
      }
    }
    if (instance->voice) {
      if (instance->voice->HasFailed() && instance->request.player) instance->request.player->NoteFailure();
      instance->voice->Step();
      if (instance->voice->State() != Voice::Phase::Ended) {
        ++instance;
        continue;
      }
      voices_.Return(*instance->voice);
    }
    instance = instances_.erase(instance);
  }
  // Comes last, so that voices taken in this very pass can begin together.
  BeginWaiting();
}

uint64_t InstanceSet::In(float milliseconds) const {
  // A negative delay counts as none, as a negative number has no defined value in an unsigned
  // type. At 48,000 frames a second, 100 ms are 4,800 frames.
  return clock_.Time() + static_cast<uint64_t>(std::max(0.f, milliseconds) * kFramesPerMillisecond);
}

}  // namespace title
