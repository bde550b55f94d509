// What sounds at the moment: each start of a wave is an instance, from its delay to the end of its voice.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/sound_node.h"
#include "title/engine/mixer/streamed_data.h"
#include "title/engine/mixer/voice_pool.h"

namespace title {

class SoundContext;

/// Its operations take the lock of the sound context for granted.
class InstanceSet final : public Instances {
 public:
  InstanceSet(VoicePool& voices, StreamedSounds& streams, const SoundContext& clock)
      : voices_(voices), streams_(streams), clock_(clock) {}

  bool Start(const PlayRequest& request) override;
  void Update(const PlayRequest& request) override;
  void Release(uint32_t node, const SoundPlayer* player) override;
  void Stop(uint32_t node, const SoundPlayer* player) override;
  void StopPlay(uint32_t play) override;
  bool IsPlaying(uint32_t node, const SoundPlayer* player) const override;
  bool IsPlaying(uint32_t node, uint32_t play) const override;

  enum class Phase : uint8_t { Silent, Starting, Sounding };
  Phase PhaseOf(const SoundPlayer& player) const;
  // Of the player's sounds that have a voice. Null when there is none.
  const Voice* OldestOf(const SoundPlayer& player) const;
  const Voice* NewestOf(const SoundPlayer& player) const;
  SoundTime LongestOf(const SoundPlayer& player) const;  ///< how long it is by itself
  void SetPaused(const SoundPlayer& player, bool isPaused);
  /// Lets its sounds fade as their envelopes say, or at once. They don't belong to the player any more.
  void ReleasePlayer(const SoundPlayer& player, bool isAtOnce);
  /// Ends all at once, also what fades.
  void StopAll();
  /// Ends all that plays from a bank, whose waves may go then.
  void StopBank(const SoundBank& bank);

  /// Called when there are too many sounds with one name.
  void SetGivesWayHook(GivesWayHook hook) { givesWay_ = std::move(hook); }

  /// After a player's start: all that belongs to it begins in one sample, once all of it can. So it waits for what has
  /// to be read from a file.
  void BeginWaiting();
  /// Begins what was delayed, and takes the voices of what has ended.
  void Step();

 private:
  struct Instance final : VoiceOwner {
    explicit Instance(const PlayRequest& asked) : request(asked) {}
    void OnVoiceLost() override { voice = nullptr; }
    bool IsWaiting() const { return startTime.has_value(); }
    bool IsOf(uint32_t node, const SoundPlayer* player) const {
      return request.node == node && request.player == player;
    }

    PlayRequest request;
    std::optional<uint64_t> startTime;     ///< until it has begun
    std::optional<uint64_t> priorityTime;  ///< when its priority rises
    int32_t addedPriority = 0;
    Voice* voice = nullptr;
    bool isStopped = false;  ///< at once, so that it doesn't count as one of its name any more
  };

  bool MakeRoom(const PlayRequest& request);
  bool Begin(Instance& instance);
  void Apply(Instance& instance);
  static void Release(Instance& instance);
  static void Stop(Instance& instance);
  uint64_t In(float milliseconds) const;

  template <class Filter, class Act>
  void ForEach(const Filter& filter, const Act& act);

  VoicePool& voices_;
  StreamedSounds& streams_;
  const SoundContext& clock_;
  List<Instance> instances_;  // the oldest first
  GivesWayHook givesWay_;
};

}  // namespace title
