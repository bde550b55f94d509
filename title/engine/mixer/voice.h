// A voice plays one sound: decoder, envelope, filter and pitch, up to its place in the mix.
#pragma once

#include <cstdint>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/play_request.h"
#include "title/engine/mixer/sound_data.h"

namespace title {

/// All operations take the library's lock for granted, so the mixer sees what belongs together at once.
class Voice {
 public:
  enum class Phase : uint8_t {
    Idle,
    Waiting,  ///< for the first bytes of a sound that comes from a file
    Playing,  ///< also while it is paused
    Ended,
  };

  /// Begins a sound in place of the one before, with the settings that were applied last.
  void Start(UniquePtr<SoundData> data);
  /// Ends the sound as its envelope says; a loop goes on meanwhile. A paused voice ends at once.
  void Release();
  /// Ends it so fast that it just doesn't click.
  void Stop();
  void SetPaused(bool isPaused);
  /// Loudness, pitch, envelope, filter and speakers, as the request says at the end of its branch.
  void Apply(const PlayRequest& request);

  void SetPriority(int32_t priority);
  int32_t Priority() const;
  Phase State() const;
  uint32_t PlayedFrames() const;  ///< of the sound, at its own rate

  /// Once in each step of the library: reads ahead, and leaves the mix once the sound has ended.
  void Step();
};

}  // namespace title
