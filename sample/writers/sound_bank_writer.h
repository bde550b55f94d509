// Makes banks of sounds from short descriptions. A cue plays the wave of its name, unless it says more:
//
//   SoundBankWriter bank;
//   bank.AddWave("cursor", Recording{.rate = 22050, .channels = {samples}});
//   bank.Add(0x89, "cursor");
//   bank.Add(0x9F, "back", {.wave = "cursor", .volume = 0.5f, .pitch = -300});
//   bank.Add(0x0A, "blast", {.parts = {{.wave = "crack"}, {.wave = "boom", .delay = 60}}});
//   bank.Add(0x05, "pebbles", {.parts = {{.wave = "hit 1"}, {.wave = "hit 2"}}, .mode = GroupMode::RandomNoRepeat});
//   bank.Add(300, "engine", {.curves = {{CurveTarget::Pitch, {{0, -500}, {0.126f, 0}, {0.255f, 500}}}}});
//   game.Write("sounds.bin", bank.Finish());
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sample/writers/sound_writer.h"
#include "sample/writers/utf_writer.h"
#include "title/engine/mixer/curve.h"
#include "title/engine/mixer/sound_bank.h"

namespace sample {

using title::CurveTarget;
using GroupMode = title::SoundBank::GroupMode;

/// A sound as banks hold it.
struct SoundWave {
  std::string bytes;  ///< chunks, a header with its blocks, or bare big-endian samples
  uint32_t rate;
  title::SoundBank::Coding coding = title::SoundBank::Coding::Adpcm;
  uint8_t channels = 1;
  uint32_t frames = 0;
  bool isStreamed = false;  ///< its bytes lie elsewhere, under its name
};

/// Bends a sound as the game turns a control.
struct SoundCurve {
  CurveTarget target;
  std::vector<title::Curve::Point> points;  ///< the control's value, and what it gives the target
  std::string control = "control";
  float spread = 0;  ///< how far off the control's value the curve is read, at random; in hundredths
};

/// Times in ms, pitches in cents.
struct SoundEffect {
  std::string wave;                ///< if it isn't named like the sound
  std::vector<SoundEffect> parts;  ///< in place of a wave
  GroupMode mode = GroupMode::All;
  uint8_t mostPlays = 0;      ///< of a group that chooses, at once; 0: any number
  bool shufflesAgain = true;  ///< or is silent once each part has had its turn

  float volume = 1;
  float pitch = 0;
  float delay = 0;
  float volumeVariation = 0;  ///< each time softer by up to this part
  float pitchVariation = 0;   ///< each time higher or lower by up to this

  // Of a wave only.
  float attack = 0, hold = 0, decay = 0, sustain = 1, release = 100;
  float lowest = 24, highest = 24000;  ///< Hz, what is heard of the spectrum
  float reverb = 0, echo = 0;
  uint8_t chance = 100;      ///< in percent
  std::string limit;         ///< named with SoundBankWriter::Limit
  uint8_t priority = 0;      ///< the lower gives way
  bool sparesEqual = false;  ///< doesn't displace a sound of the same priority

  std::vector<SoundCurve> curves;  ///< up to eight controls
};

class SoundBankWriter {
 public:
  void AddWave(std::string_view name, const Recording& recording);
  void AddStreamedWave(std::string_view name, const Recording& recording);
  void AddCodedWave(std::string_view name, SoundWave wave);
  void Add(uint32_t cue, std::string_view name, SoundEffect sound = {});
  /// How many sounds with the limit `name` play at once.
  void Limit(std::string_view name, uint32_t count) { limits_[std::string(name)] = count; }

  /// Throws when a sound names a wave or a limit that isn't there.
  std::string Finish() const;

 private:
  class Tables;
  struct Cue {
    uint32_t number;
    std::string name;
    SoundEffect sound;
  };
  std::vector<Cue> cues_;
  std::map<std::string, SoundWave> waves_;
  std::map<std::string, uint32_t> limits_;
};

/// The bank's tables while they grow.
class SoundBankWriter::Tables {
 public:
  explicit Tables(const SoundBankWriter& bank) : bank_(bank) {
    for (const auto& [name, wave] : bank.waves_) {
      using enum title::SoundBank::Coding;
      const uint8_t kind = wave.coding == Pcm ? 5 : wave.coding == Layer2 ? 2 : 0;
      waves_.Add({name, UtfData{wave.bytes}, kind, wave.channels, static_cast<uint8_t>(wave.isStreamed), wave.rate,
                  wave.frames});
    }
    for (const auto& [name, count] : bank.limits_) limits_.Add({name, count, uint8_t{0}});
    for (const Cue& cue : bank.cues_) {
      names_.Add({cue.name, cue.number, cue.name, std::string(), uint8_t{0}});
      AddSound(cue.name, cue.sound);
    }
  }

  std::string Finish() {
    UtfWriter main("bank", {"name", "flag", "table"});
    UtfWriter tools("tools", {"version", "sounds"});  // nobody else reads it
    tools.Add({uint16_t{1}, static_cast<uint32_t>(bank_.cues_.size())});
    for (auto* table : {&tools, &names_, &sounds_, &waves_, &limits_, &curves_}) {
      if (!table->IsEmpty()) main.Add({table->Name(), uint8_t{0}, UtfData{table->Finish()}});
    }
    return main.Finish();
  }

 private:
  static constexpr size_t kColumns = 87;  // of a sound

  static uint16_t Thousandths(float value) { return static_cast<uint16_t>(std::lround(value * 1000)); }
  static uint16_t Whole(float value) { return static_cast<uint16_t>(std::lround(value)); }

  /// Frequencies of the spectrum's edges lie on a scale of their own.
  static uint16_t Edge(float frequency) { return Thousandths(std::log(frequency / 24) / std::log(1000.f)); }

  static std::string MakeCurve(CurveTarget target, const std::vector<title::Curve::Point>& points) {
    title::Curve::Point low = points.at(0), high = low;
    for (const title::Curve::Point& point : points) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    constexpr float kWhole = 10'000;
    const auto part = [](float value, float from, float to) {
      return static_cast<uint16_t>(to > from ? std::lround((value - from) / (to - from) * kWhole) : 0);
    };
    UtfWriter places("points", {"x", "y"});
    for (const title::Curve::Point& point : points)
      places.Add({part(point.x, low.x, high.x), part(point.y, low.y, high.y)});
    UtfWriter curve("curve", {"target", "highest x", "lowest x", "highest y", "lowest y", "points"});
    curve.Add({static_cast<uint8_t>(target), high.x, low.x, high.y, low.y, UtfData{places.Finish()}});
    return curve.Finish();
  }

  /// The row of a sound, and those of its parts.
  void AddSound(const std::string& name, const SoundEffect& sound) {
    const auto check = [&](bool isThere, const char* what, const std::string& missing) {
      if (!isThere) throw std::runtime_error("the sound \"" + name + "\" lacks the " + what + " \"" + missing + "\"");
    };
    std::string content = sound.wave.empty() ? name : sound.wave;
    if (sound.parts.empty()) {
      check(bank_.waves_.contains(content), "wave", content);
    } else {
      content.clear();
      for (size_t i = 0; i < sound.parts.size(); ++i) {
        const std::string part = name + " " + std::to_string(i + 1);
        AddSound(part, sound.parts[i]);
        content += part + '\n';
      }
    }
    check(sound.limit.empty() || bank_.limits_.contains(sound.limit), "limit", sound.limit);

    UtfRow row(kColumns, uint16_t{0});
    for (const int column : {1, 2, 8, 18, 19, 48, 49, 51, 74, 84, 85, 86}) row[column] = uint8_t{0};
    for (const int column : {0, 3, 4, 20, 21, 30, 39, 40, 41, 42, 43, 44, 45, 46, 47}) row[column] = std::string();
    row[0] = name;
    row[1] = static_cast<uint8_t>(!sound.parts.empty());
    row[2] = static_cast<uint8_t>(sound.mode);
    row[3] = content;
    row[4] = AddCurves(name, sound);
    row[5] = static_cast<int16_t>(Thousandths(sound.volume));
    row[6] = static_cast<int16_t>(std::lround(sound.pitch));
    row[7] = static_cast<uint32_t>(std::lround(sound.delay));
    row[10] = Whole(sound.attack);
    row[11] = Whole(sound.hold);
    row[12] = Whole(sound.decay);
    row[13] = Whole(sound.release);
    row[14] = Thousandths(sound.sustain);
    row[22] = row[23] = uint16_t{100};  // front left and right
    row[31] = Whole(sound.reverb * 100);
    row[32] = Whole(sound.echo * 100);
    row[47] = sound.limit;
    row[48] = static_cast<uint8_t>(sound.sparesEqual);
    row[49] = sound.priority;
    for (int column = 52; column < 58; ++column) row[column] = int16_t{0};
    row[53] = row[55] = row[57] = int16_t{1000};
    for (int column = 58; column < 74; ++column) row[column] = uint16_t{100};
    row[80] = Edge(sound.lowest);
    row[82] = Edge(sound.highest);
    row[81] = row[83] = uint16_t{1000};
    row[84] = sound.chance;
    row[85] = sound.mostPlays;
    row[86] = static_cast<uint8_t>(sound.shufflesAgain);
    sounds_.Add(std::move(row));
  }

  /// Gives the lines that name the sound's curves.
  std::string AddCurves(const std::string& name, const SoundEffect& sound) {
    std::vector<SoundCurve> curves = sound.curves;
    const auto vary = [&curves](CurveTarget target, float from, float to) {
      curves.push_back({target, {{0, from}, {1, to}}, "variation", 1});
    };
    if (sound.volumeVariation) vary(CurveTarget::Volume, 1 - sound.volumeVariation, 1);
    if (sound.pitchVariation) vary(CurveTarget::Pitch, -sound.pitchVariation, sound.pitchVariation);

    std::string lines;
    for (size_t i = 0; i < curves.size(); ++i) {
      const SoundCurve& curve = curves[i];
      const std::string own = name + " " + std::to_string(i + 1);
      curves_.Add({curve.control, own, uint8_t{0}, UtfData{MakeCurve(curve.target, curve.points)},
                   static_cast<uint8_t>(std::lround(curve.spread * 100))});
      lines += curve.control + ":" + own + '\n';
    }
    return lines;
  }

  const SoundBankWriter& bank_;
  UtfWriter names_{"names", {"name", "number", "sound", "text", "flags"}};
  UtfWriter sounds_{"sounds", std::vector<std::string>(kColumns)};
  UtfWriter waves_{"waves", {"name", "data", "kind", "channels", "streamed", "rate", "frames"}};
  UtfWriter limits_{"limits", {"name", "count", "kind"}};
  UtfWriter curves_{"curves", {"control", "name", "kind", "curves", "spread"}};
};

inline void SoundBankWriter::AddCodedWave(std::string_view name, SoundWave wave) {
  waves_.insert_or_assign(std::string(name), std::move(wave));
}

inline void SoundBankWriter::AddWave(std::string_view name, const Recording& recording) {
  AddCodedWave(name, {.bytes = EncodeEffect(recording),
                      .rate = recording.rate,
                      .channels = static_cast<uint8_t>(recording.channels.size()),
                      .frames = recording.Frames()});
}

inline void SoundBankWriter::AddStreamedWave(std::string_view name, const Recording& recording) {
  AddCodedWave(name, {.rate = recording.rate,
                      .channels = static_cast<uint8_t>(recording.channels.size()),
                      .frames = recording.Frames(),
                      .isStreamed = true});
}

inline void SoundBankWriter::Add(uint32_t cue, std::string_view name, SoundEffect sound) {
  for (const Cue& other : cues_) {
    if (other.number == cue || other.name == name) throw std::runtime_error(other.name + " is in the bank twice");
  }
  cues_.push_back({cue, std::string(name), std::move(sound)});
}

inline std::string SoundBankWriter::Finish() const { return Tables(*this).Finish(); }

}  // namespace sample
