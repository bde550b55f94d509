// The voices that all sounds share. When none is free, a sound of less weight gives way.
#pragma once

#include <cstdint>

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

/// Its operations take the lock of the sound context for granted.
class VoicePool {
 public:
  static constexpr uint32_t kVoices = 100;

  explicit VoicePool(Mixer& mixer, uint32_t voices = kVoices);

  /// A free voice, or that of a sound with a lower priority: the one that was taken last. Without such a sound, one of
  /// the same priority gives way: the one that was taken first. Null when all voices are of more weight.
  Voice* Take(int32_t priority, VoiceOwner& owner);
  /// Ends what still sounds, at once.
  void Return(Voice& voice);

  uint32_t FreeCount() const { return static_cast<uint32_t>(free_.size()); }

 private:
  struct Entry {
    explicit Entry(Mixer& mixer) : voice(mixer) {}

    Voice voice;
    VoiceOwner* owner = nullptr;
  };

  List<Entry>::iterator FindToDisplace(int32_t priority);

  List<Entry> free_, taken_;  // in the order in which they were taken
};

}  // namespace title
