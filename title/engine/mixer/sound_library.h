// The library of effects: players select cues of banks, whose sounds share one set of voices and one mix.
#pragma once

#include <mutex>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/effects.h"
#include "title/engine/mixer/instance_set.h"
#include "title/engine/mixer/mixer.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/mixer/streamed_data.h"
#include "title/engine/mixer/voice_pool.h"

namespace title {

class SoundPlayer;

/// It is heard for as long as it lives. Players and banks go first.
class SoundLibrary {
 public:
  explicit SoundLibrary(SoundContext& context);
  ~SoundLibrary();
  SoundLibrary(const SoundLibrary&) = delete;

  /// What is done under one lock is heard from the same sample on.
  [[nodiscard]] std::unique_lock<std::recursive_mutex> Lock() const { return context_.Lock(); }

  /// For players that select cues without naming a bank. False when it is there already, or there are too many.
  bool AddBank(const SoundBank& bank);
  const Vector<const SoundBank*>& Banks() const { return banks_; }  ///< the newest first
  /// Before a bank goes or is loaded anew: ends what plays from it, and no player knows it any more.
  void RemoveBank(const SoundBank& bank);

  /// Once a frame: delayed sounds begin, and those that have ended give their voices back.
  void Step();
  /// Long sounds are read while they play: some 60 times a second, by one thread, whatever the frames do.
  void ReadAhead() { streams_.Step(context_); }

  // The engine offers these as well; this game keeps a player for each sound, and needs none of them.

  // Plays a cue of one of the banks on a player that all share: the one before fades. False when there is none.
  bool Play(uint32_t cue);
  bool PlayRow(uint32_t row);     ///< of the newest bank
  void SetPaused(bool isPaused);  ///< all players
  /// Stops all players. `isAtOnce`: nothing fades, not even what was fading already.
  void StopAll(bool isAtOnce);
  /// Whether a player has a sound that hasn't ended.
  bool IsBusy() const;
  /// How many waves sound, also those that fade.
  uint32_t CountSounds() const;
  void SetGivesWayHook(const GivesWayHook& hook);
  // What all sounds go through. Changed under the lock.
  Mixer& GetMixer() { return mixer_; }
  Effects& GetEffects() { return effects_; }

  // For players.

  InstanceSet& GetInstances() { return instances_; }
  void AddPlayer(SoundPlayer& player) { players_.insert(&player); }
  void RemovePlayer(SoundPlayer& player) { players_.erase(&player); }

 private:
  SoundPlayer& OwnPlayer();

  SoundContext& context_;
  Effects effects_;
  Mixer mixer_{VoicePool::kVoices};
  StreamedSounds streams_;
  VoicePool voices_{mixer_};
  InstanceSet instances_{voices_, streams_, context_};
  Vector<const SoundBank*> banks_;
  Set<SoundPlayer*> players_;
  UniquePtr<SoundPlayer> ownPlayer_;
};

}  // namespace title
