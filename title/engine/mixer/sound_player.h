// Plays one cue at a time: select it, say how it shall sound, and start it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/control.h"
#include "title/engine/mixer/sound_node.h"

namespace title {

class SoundLibrary;

/// Settings are heard from the next start or update on.
class SoundPlayer {
 public:
  enum class Status : uint8_t {
    Idle,
    Preparing,  ///< nothing of it has been heard yet
    Playing,
    Ended,
    Failed,  ///< a file couldn't be read. What was read of it is heard
  };

  explicit SoundPlayer(SoundLibrary& library);
  ~SoundPlayer();
  SoundPlayer(const SoundPlayer&) = delete;

  /// Resets all settings. False when the bank lacks the cue: then there is none to start. If the new cue has the same
  /// sound as the last one, its groups go on choosing where they were.
  bool Select(const SoundBank& bank, uint32_t number) { return SetCue(&bank, bank.FindCue(number)); }

  void SetVolume(float volume);
  void SetLevels(std::span<const float, SoundSettings::kSpeakers> levels);
  /// Sets the one control of the cue's curves whose name is in the title's data. If there is none or several, it sets
  /// all controls of these curves.
  void SetControl(float value);

  bool Start();  ///< false without a cue
  /// Changes what plays.
  void Update();
  /// The sound fades as its envelope says, and leaves the player free at once. The cue isn't set any more.
  void Stop();
  /// The same, but the cue stays set.
  void Fade() { End(false); }

  Status GetStatus() const;

  // The engine offers the following as well; this game needs none of it.

  bool Select(const SoundBank& bank, std::string_view name) { return SetCue(&bank, bank.FindCue(name)); }
  bool SelectRow(const SoundBank& bank, uint32_t row) { return SetCue(&bank, bank.CueAt(row)); }
  // The same in the library's banks, the newest first. Rows count in that one only.
  bool Select(uint32_t number);
  bool Select(std::string_view name);
  bool SelectRow(uint32_t row);
  /// The cue of another player: their groups choose in turn for both. False when he has none; then nothing changes.
  bool Select(const SoundPlayer& other);

  // Null while none is selected.
  const SoundBank* GetBank() const { return tree_ ? bank_ : nullptr; }
  const SoundBank::Cue* GetCue() const { return tree_ ? cue_ : nullptr; }

  /// Added to the settings of all sounds of the cue, except for envelopes, limits and chance.
  PlayerSettings& Settings() {
    hasChanged_ = true;
    return request_;
  }
  // One control. False when no curves of the cue, or attached ones, follow it.
  bool SetControl(std::string_view name, float value);
  bool SetSpread(std::string_view name, float offset, float factor);  ///< see Controls
  /// What all curves of a control give for a target: multiplied for the volume, else added. 0 without curves.
  float GetControl(std::string_view name, CurveTarget target) const;
  Vector<std::string_view> ListControls() const { return controls_.List(); }  ///< those that were set

  static constexpr uint32_t kPlaces = 8;
  /// Lays curves of a bank over all cues, until they are detached or their bank goes. False when there are none of this
  /// name, or the place isn't free.
  bool Attach(uint32_t place, const SoundBank& bank, std::string_view curves);
  bool Attach(uint32_t place, std::string_view curves);  ///< the same in the library's banks, the newest first
  void Detach(uint32_t place);

  /// Also what plays already.
  void SetPaused(bool isPaused);
  bool IsPaused() const { return request_.isPaused; }

  void Cut() { End(true); }  ///< as Fade, but at once
  /// The cue's group chooses among its parts as if it had never played.
  void ResetSelection();

  // Before a start and after a stop they are zero.
  SoundTime Position() const;      ///< of the latest sound; the whole cue's length once all have ended
  SoundTime LoopPosition() const;  ///< the same, where it loops: the place that is heard
  SoundTime Length() const;        ///< of the longest sound at the last start, without its loops
  float SecondsReadAhead() const;  ///< of the oldest sound, when it is read from a file

  // For the library.
  void ForgetBank(const SoundBank& bank);
  void NoteFailure() { hasFailed_ = true; }

 private:
  bool SetCue(const SoundBank* bank, const SoundBank::Cue* cue);
  void End(bool isAtOnce);
  void VisitCurves(const SoundNode::CurveVisitor& visit) const;
  bool HasControl(std::string_view name) const;
  PlayRequest WithAttached() const;
  template <class Key>
  bool SelectAnywhere(Key key);

  SoundLibrary& library_;
  const SoundBank* bank_ = nullptr;
  const SoundBank::Cue* cue_ = nullptr;
  std::shared_ptr<SoundNode> tree_;
  PlayRequest request_;
  Controls controls_;
  struct Attached {
    const SoundBank* bank = nullptr;
    const CurveSet* curves = nullptr;  ///< null: the place is free
    float chance = 0;
  };
  std::array<Attached, kPlaces> attached_;
  SoundTime length_;
  bool hasStarted_ = false;
  bool hasFailed_ = false;
  bool hasChanged_ = false;
};

}  // namespace title
