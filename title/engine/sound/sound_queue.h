// The effects that the game asks for: requests wait until the sound task starts them, and each that plays has a voice.
// All of it belongs to the title's main thread.
#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <optional>

#include "runtime/audio/ticker.h"
#include "title/engine/core/containers.h"
#include "title/engine/core/guest.h"
#include "title/engine/files/data_block.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/mixer/sound_archive.h"
#include "title/engine/mixer/sound_bank.h"
#include "title/engine/mixer/sound_library.h"
#include "title/engine/mixer/sound_player.h"
#include "title/engine/sound/sound.h"

namespace title {

/// One sound, from the call that asks for it to its end, or to the owner who gives it back.
struct SndRequest {
  bool IsFree() const { return !isHeld && !isPending && !isPlaying; }

  Sound sound;
  float gain;
  std::array<float, 4> levels;  ///< front left and right, surround left and right
  bool isHeld;
  bool isPending;
  bool isPlaying;
  bool isKept;                      ///< plays on when all others stop, and isn't muted
  std::optional<float> othersGain;  ///< of those who asked for the same sound in this frame, and don't hold it
};

class SoundQueue {
 public:
  struct Wishes {
    bool isHeld = false;
    bool isKept = false;
    bool isEven = false;  ///< as loud from all sides
  };

  explicit SoundQueue(SoundContext& context);
  ~SoundQueue();
  SoundQueue(const SoundQueue&) = delete;

  bool IsLoading() const;
  Sound FindByName(const char* name) const;

  /// Null when too many are waiting. Who doesn't hold a sound shares it with others who ask in the same frame.
  SndRequest* Post(Sound sound, float gain, const Wishes& wishes);
  /// The owner gives it back: what plays ends.
  void Release(SndRequest& request);
  void Stop(Sound sound);
  /// All but kept ones, which belong to nobody then.
  void StopVoices();
  /// And those that wait.
  void StopAll();

  bool SetVolume(SndRequest& request, float gain);
  bool SetControl(SndRequest& request, float value);
  bool SetLevels(SndRequest& request, const std::array<float, 4>& levels);

  /// Also of queues that are still to come.
  static void SetEffectsVolume(float volume);
  /// Returns what held before.
  bool SetMuted(bool isMuted);

  // The steps of a frame.
  void UpdateVoices();
  void Service();
  void StepLibrary() { library_.Step(); }

 private:
  static constexpr int32_t kVoices = 64, kReservedVoices = 2;  // those for kept sounds only
  static constexpr size_t kMostPending = 166;
  static constexpr uint32_t kBanks = 2;

  struct Voice {
    explicit Voice(SoundLibrary& library) : player(library) {}

    SoundPlayer player;
    bool isActive = false;
    bool isKept = false;
    Sound sound = kNoSound;
    float gain = 1;  ///< without the volume of all effects
    SndRequest* request = nullptr;
  };
  struct Bank {
    SoundBank sounds;
    SoundArchive archive;  ///< what the bank streams
    FileRequest file;
  };

  void LoadBank(uint32_t slot);
  void Begin(SndRequest& request);
  Voice* FindFreeVoice(bool isKept);
  Voice* FindVoice(const SndRequest& request);
  void ApplyVolume(Voice& voice);
  void Free(Voice& voice);
  void Stop(Voice& voice);
  void Detach(Voice& voice);

  SoundLibrary library_;
  std::array<Bank, kBanks> banks_;
  DataFile names_;
  Vector<SndRequest*> pending_;
  Set<Sound> missing_;  ///< those that their bank lacks, or has only in part
  Deque<Voice> voices_;
  static inline float effectsVolume_ = 1;
  bool isMuted_ = false;
  const audio::Ticker reader_{std::chrono::milliseconds(16), [this] { library_.ReadAhead(); }};  // last: it ends first
};

/// The title's; null while it has none.
SoundQueue* SoundQueueGet();

}  // namespace title
