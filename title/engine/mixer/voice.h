// A voice plays one sound: decoder, envelope, filter and pitch, up to its place in the mix.
#pragma once

#include <cstdint>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/mixer.h"
#include "title/engine/mixer/play_request.h"
#include "title/engine/mixer/sample_chain.h"
#include "title/engine/mixer/sound_data.h"

namespace title {

/// Its operations take the lock of the sound context for granted, so the mixer sees what belongs together at once.
class Voice {
 public:
  enum class Phase : uint8_t {
    Idle,
    Waiting,  ///< for its beginning
    Playing,  ///< also while it is paused
    Ended,
  };

  explicit Voice(Mixer& mixer) : mixer_(mixer), chain_(sound_) {}
  ~Voice() { Reset(); }
  Voice(const Voice&) = delete;

  /// Takes a sound in place of the one before, with the settings that were applied last.
  void Start(UniquePtr<SoundData> data);
  /// False while the first bytes of a sound still have to be read from its file.
  bool CanBegin() const { return !sound_.Data() || !sound_.Data()->IsWaiting(); }
  /// The sound that was taken enters the mix.
  void Begin();
  /// Ends the sound as its envelope says; a loop goes on meanwhile. A paused voice ends at once.
  void Release();
  /// Ends it so fast that it just doesn't click.
  void Stop();
  /// Leaves the mix at once, and forgets the sound.
  void Reset();

  void SetPaused(bool isPaused);
  /// Loudness, pitch, envelope, filter and speakers, as the request says at the end of its branch. The speakers' levels
  /// have to hold its direction already.
  void Apply(const PlayRequest& request);

  void SetPriority(int32_t priority) { priority_ = priority; }
  int32_t Priority() const { return priority_; }
  Phase State() const { return phase_; }
  SoundTime Position() const { return At(sound_.PlayedFrames()); }      ///< all that was played, also of a loop
  SoundTime LoopPosition() const { return At(sound_.LoopPosition()); }  ///< see DecodedSound
  float SecondsReadAhead() const { return sound_.Data() ? sound_.Data()->SecondsReadAhead() : 0; }
  bool HasFailed() const { return sound_.Data() && sound_.Data()->HasFailed(); }  ///< its file couldn't be read

  /// Once in each step of the library: ends when the sound has.
  void Step();

 private:
  void End();
  void SetSpeakers();
  SoundTime At(uint32_t frame) const { return sound_.Data() ? SoundTime{frame, sound_.Data()->Rate()} : SoundTime{}; }

  Mixer& mixer_;
  DecodedSound sound_;
  SampleChain chain_;
  SpeakerGains gains_;
  std::array<float, kSpeakers> speakerLevels_{};
  std::array<std::array<float, kSpeakers>, kSpeakers> channelLevels_{};
  bool swapsSides_ = false;
  int32_t priority_ = 0;
  Phase phase_ = Phase::Idle;
  bool isPaused_ = false;
};

}  // namespace title
