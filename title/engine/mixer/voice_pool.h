// The voices that all sounds share. When none is free, a sound of less weight gives way.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <utility>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/voice.h"

namespace title {

/// Who holds a voice.
class VoiceOwner {
 public:
  /// The voice goes to somebody else, and may not be touched any more.
  virtual void OnVoiceLost() = 0;

 protected:
  ~VoiceOwner() = default;
};

/// Called before a sound gives way to the next one. When the next one isn't started, both are the same. It is called
/// under the lock of the sound context, and may neither start nor end a sound.
using GivesWayHook = std::function<void(std::string_view sound, std::string_view next)>;

/// Callers hold the lock of the sound context.
class VoicePool {
 public:
  static constexpr uint32_t kVoices = 100;

  explicit VoicePool(Mixer& mixer, uint32_t voices = kVoices);

  /// A free voice, or that of a sound with a lower priority: the one that was taken last. Without such a sound, one of
  /// the same priority gives way: the one that was taken first. Null when all voices are of more weight. Streamed
  /// sounds and others don't give way to each other.
  Voice* Take(const PlayRequest& request, VoiceOwner& owner);
  /// Ends what still sounds, at once.
  void Return(Voice& voice);

  void SetGivesWayHook(GivesWayHook hook) { givesWay_ = std::move(hook); }

  uint32_t FreeCount() const { return static_cast<uint32_t>(free_.size()); }

 private:
  struct Entry {
    explicit Entry(Mixer& mixer) : voice(mixer) {}

    Voice voice;
    VoiceOwner* owner = nullptr;
    bool isStreamed = false;
    std::string_view sound;
  };

  List<Entry>::iterator FindToDisplace(const PlayRequest& request);

  List<Entry> free_, taken_;  // in the order in which they were taken
  GivesWayHook givesWay_;
};

}  // namespace title
