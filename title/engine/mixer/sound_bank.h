// A bank of sounds: cues by number, and the sounds, waves, limits and curves that they are made of.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/curve.h"
#include "title/engine/mixer/sound_file.h"
#include "title/engine/mixer/sound_settings.h"

namespace title {

class SoundArchive;

/// A time in a sound, counted at the sound's own rate.
struct SoundTime {
  uint32_t frames = 0, rate = 1;

  float Seconds() const { return static_cast<float>(frames) / static_cast<float>(rate); }
  bool operator<(const SoundTime& other) const { return Seconds() < other.Seconds(); }
};

class SoundBank {
 public:
  struct Cue {
    std::string_view name;
    uint32_t number;
    std::string_view sound;
    std::string_view extra;  ///< a text of the bank's maker
    uint8_t flags;
  };

  enum class Coding : uint8_t { Adpcm, Layer2, Pcm, Unknown };
  struct Wave {
    std::string_view name;
    std::span<const uint8_t> bytes;  ///< a table of chunks, a sound with a header, or bare samples
    Coding coding;
    uint8_t channels;
    bool isStreamed;  ///< its bytes lie elsewhere: see `PlaceOf`
    uint32_t rate;
    uint32_t frames;

    SoundTime Length() const { return {frames, rate}; }
  };

  enum class GroupMode : uint8_t {
    All,
    Random,
    Sequence,
    RandomNoRepeat,  ///< never the same twice in a row
    AllStaggered,    ///< all, each of which takes a voice only when its start delay is over
    Shuffle,         ///< each once in a random order
  };
  /// A wave with its settings, or a group of sounds.
  struct Sound : SoundSettings {
    std::string_view name;
    bool isGroup;
    std::string_view wave;
    Vector<std::string_view> curves;
    Vector<std::string_view> controls;  ///< what the curves are over, as the sound calls it

    GroupMode mode;
    Vector<std::string_view> children;
    uint8_t mostPlays;   ///< of the group at once; 0: any number. Has no say where all children play
    bool shufflesAgain;  ///< or is silent once each has had its turn
  };

  SoundBank() = default;
  SoundBank(const SoundBank&) = delete;

  /// Copies the file's bytes. False when they are no bank, or while another one is being read: then the bank stays as
  /// it was. Otherwise all that was found in it before is gone.
  bool Load(std::span<const uint8_t> file);
  /// The same with a file that still has to be read. `PollLoad` goes on with that, and tells how it is getting on.
  bool LoadFile(const FilePlace& file);
  SoundFile::State PollLoad();
  /// Gives up what it holds. False while a file is being read.
  bool Unload();

  // Null when there is none.
  const Cue* FindCue(uint32_t number) const;
  const Cue* FindCue(std::string_view name) const;
  const Sound* FindSound(std::string_view name) const;
  const Wave* FindWave(std::string_view name) const;
  const CurveSet* FindCurves(std::string_view name) const;
  // In the order of the file.
  uint32_t CueCount() const { return static_cast<uint32_t>(content_.cues.size()); }
  const Cue* CueAt(uint32_t row) const;
  const CurveSet* CurvesAt(uint32_t row) const;

  // The engine offers both as well; this game doesn't ask.

  /// How many waves a sound plays together, at most. Nothing when a part of it isn't there, or is a group that neither
  /// plays all its children nor chooses among them freely or in turn.
  std::optional<uint32_t> CountWaves(std::string_view sound) const;
  /// What the curves of a sound and of its parts are over, each once.
  Vector<std::string_view> ListControls(std::string_view sound) const;

  /// Where the bytes of streamed waves lie, under the waves' names. It stays.
  void SetArchive(const SoundArchive* archive) { archive_ = archive; }
  FilePlace PlaceOf(const Wave& wave) const;
  bool HasStreamedWaves() const;

 private:
  struct Content {
    Vector<uint8_t> bytes;  // all names and waves lie in it
    Vector<Cue> cues;
    Vector<CurveSet> curves;
    Map<uint32_t, uint32_t> cueRows;             // by number
    Map<std::string_view, uint32_t> curvesRows;  // by name
    Map<std::string_view, Sound> sounds;
    Map<std::string_view, Wave> waves;

    bool Read();
  };
  Content content_;
  const SoundArchive* archive_ = nullptr;
  SoundFile file_;
  SoundFile::State fileState_ = SoundFile::State::Idle;
};

}  // namespace title
