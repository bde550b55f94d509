/*
 * Reads a bank, a table whose rows hold further tables, and finds its parts by name, number or
 * row. Load fills a new Content and puts it in place of the old one only when that has worked, so
 * a failed load changes nothing. LoadFile starts a file and PollLoad carries it on; while it is
 * loading, Load, LoadFile and Unload refuse. Content::Read sorts the tables by their columns
 * first, then reads limits before sounds and sounds before cues, because each looks into the one
 * before. Names and waves are views into the content's bytes and end with it.
 */
#include "title/engine/mixer/sound_bank.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/found/guess.h"
#include "title/engine/mixer/sound_archive.h"
#include "title/engine/mixer/utf_table.h"

namespace title {
namespace {

using Sound = SoundBank::Sound;

constexpr float kHundredth = 1 / 100.f;
constexpr uint32_t kShortRow = 52, kLongRow = 53, kRowWithChance = 85;  // columns that tables of sounds have at least

/// A bank's tables are told apart by their columns.
struct Tables {
  Vector<UtfTable> cues, sounds, waves, limits, curves;

  // The order of the tests matters. Width comes first, whatever the types of a wide table are;
  // curves come before cues, since a cue table is asked only for text in column 2 and a curve
  // table may have that too. What fits nowhere is dropped.
  void Add(UtfTable table) {
    const auto type = [&](uint32_t column) { return table.TypeOf(column); };
    using enum UtfTable::Type;
    if (table.ColumnCount() >= kShortRow) {
      sounds.push_back(std::move(table));
    } else if (type(1) == Data) {
      waves.push_back(std::move(table));
    } else if (type(1) == Text && type(3) == Data) {
      curves.push_back(std::move(table));
    } else if (type(2) == Text) {
      cues.push_back(std::move(table));
    } else if (type(0) == Text && table.ColumnCount() >= 2) {
      limits.push_back(std::move(table));
    }
  }
};

/// One row, with its cells as the numbers that they stand for.
class Row {
 public:
  /// `one`: what stands for the whole of a volume, and of the like.
  Row(const UtfTable& table, uint32_t row, uint16_t one) : table_(table), row_(row), one_(one) {}

  bool HasColumn(uint32_t column) const { return column < table_.ColumnCount(); }
  template <class Number = uint32_t>
  Number Whole(uint32_t column) const {
    // The cast also gives the sign: 65535 read as int16_t is -1.
    return static_cast<Number>(table_.Number(row_, column));
  }
  float Time(uint32_t column) const { return Whole<uint16_t>(column); }
  float Signed(uint32_t column) const { return Whole<int16_t>(column); }
  // With a whole of 1000, 250 gives 0.25. The divisor is a float, so the fraction isn't cut off.
  float Part(uint32_t column) const { return Time(column) / one_; }
  float SignedPart(uint32_t column) const { return Signed(column) / one_; }
  float Hundredths(uint32_t column) const { return Whole<uint16_t>(column) * kHundredth; }
  std::string_view Text(uint32_t column) const { return table_.Text(row_, column); }
  std::span<const uint8_t> Data(uint32_t column) const { return table_.Data(row_, column); }

 private:
  // Only a reference: a row must not outlive its table. ForEachRow makes each one just for the
  // call.
  const UtfTable& table_;
  const uint32_t row_;
  const float one_;
};

/// Calls `read` for each row of each table.
template <class Read>
void ForEachRow(const Vector<UtfTable>& tables, const Read& read, uint16_t one = 1) {
  for (const UtfTable& table : tables) {
    for (uint32_t row = 0; row < table.RowCount(); ++row) read(Row(table, row, one));
  }
}

/// What a bank counts as one. It stands in most rows: sounds stay as loud as they begin, and have their whole spectrum.
uint16_t FindOne(const Vector<UtfTable>& sounds) {
  constexpr std::array<uint16_t, 4> kUsual{1000, 100, 10'000, 32'767};
  // Among equal counts the first wins, so a bank without sounds gets 1000.
  const uint16_t found = std::ranges::max(kUsual, {}, [&](uint16_t one) {
    uint32_t count = 0;
    ForEachRow(sounds, [&](const Row& row) {
      for (const uint32_t column : {14, 81, 82, 83}) count += row.Whole(column) == one;
    });
    return count;
  });
  return Guess("the whole of a volume in sound banks", found);
}

/// The lines of a text. What stands behind the last line's end counts only if `isOpenEnded`.
Vector<std::string_view> Lines(std::string_view text, bool isOpenEnded) {
  Vector<std::string_view> lines;
  while (!text.empty()) {
    const size_t end = text.find('\n');
    // "a\nb" gives "a" and "b" when open-ended, otherwise only "a". Empty lines between others are
    // kept.
    if (end == text.npos && !isOpenEnded) break;
    lines.push_back(text.substr(0, end));
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
  }
  return lines;
}

/// A line is "label:name"; what follows another colon is left out.
std::string_view NameBehindLabel(std::string_view line) {
  // Where there is no colon, `find` gives npos and the minimum takes away the whole line, so the
  // name is empty. "a:b:c" and "a::b" both give "b".
  line.remove_prefix(std::min(line.find(':'), line.size()));
  line.remove_prefix(std::min(line.find_first_not_of(':'), line.size()));
  return line.substr(0, line.find(':'));
}

void ReadEdges(const Row& row, Sound& sound) {
  const float low = row.Time(16), high = row.Time(17);  // in Hz; newer tables leave them at zero
  // Zero in both is the sign of a newer table, but only a long row has the other columns. In a
  // short one the band stays as it was, as it does when both edges are equal.
  if (low == 0 && high == 0 && row.HasColumn(kLongRow - 1)) {
    sound.lowCut = {row.Part(80), row.Part(81)};
    // Column 82 counts down from the whole: 800 of 1000 gives 0.2, and a full 1000 gives 0.
    sound.highCut = {1 - row.Part(82), row.Part(83)};
  } else if (low != high) {
    sound.SetBand(low, high);
  }
}

std::optional<Sound> ReadSound(const Row& row, const Map<std::string_view, uint32_t>& limits) {
  constexpr uint32_t kKinds = 2, kModes = 6;
  const uint32_t kind = row.Whole<uint8_t>(1), mode = row.Whole<uint8_t>(2);
  // The mode is checked for groups alone, up to the six that GroupMode has. For a wave it may be
  // any number, so it must not be used there.
  if (kind >= kKinds || (kind && mode >= kModes)) return {};
  const bool isLong = row.HasColumn(kLongRow - 1), hasChance = row.HasColumn(kRowWithChance - 1);

  Sound sound{};
  sound.name = row.Text(0);
  sound.isGroup = kind != 0;
  sound.mode = static_cast<SoundBank::GroupMode>(mode);
  // One cell with two uses: 500 of 1000 becomes {0, 0.5} for a group and {0.5, 1} for a wave.
  const float volume = row.SignedPart(5);
  if (sound.isGroup) {
    sound.children = Lines(row.Text(3), false);
    sound.volume = {0, volume};
  } else {
    sound.wave = row.Text(3);
    sound.volume = {volume, 1};
  }
  // Each line adds to both lists, so a control and its curve share an index. A line without a
  // colon still adds an empty curve name, which keeps them in step.
  for (const std::string_view line : Lines(row.Text(4), true)) {
    sound.controls.push_back(line.substr(0, line.find(':')));
    sound.curves.push_back(NameBehindLabel(line));
  }

  sound.pitch.offset = row.Signed(6);
  // Read with all 32 bits, unlike the times of the envelope, which are cut to 16.
  sound.startDelay.offset = static_cast<float>(row.Whole(7));
  sound.envelope = {row.Time(9), row.Time(10), row.Time(11), row.Time(12), row.Time(13), row.Part(14)};
  ReadEdges(row, sound);
  for (uint32_t i = 0; i < Sound::kSpeakers; ++i) {
    sound.speakers[i] = {row.Hundredths(22 + i), isLong ? row.Hundredths(58 + i) : 1};
  }
  for (uint32_t i = 0; i < Sound::kSends; ++i) {
    sound.sends[i] = {row.Hundredths(31 + i), isLong ? row.Hundredths(66 + i) : 1};
  }
  sound.panAmount = {row.SignedPart(52), row.SignedPart(53)};
  sound.panAngle = {row.Signed(54), row.SignedPart(55)};
  sound.panFocus = {row.SignedPart(56), row.SignedPart(57)};

  sound.limitName = row.Text(47);
  // Without a name the limit keeps its default; a name that no table has gives 0.
  if (!sound.limitName.empty()) {
    const auto limit = limits.find(sound.limitName);
    sound.limit = limit == limits.end() ? 0 : limit->second;
  }
  sound.sparesEqual = row.Whole<uint8_t>(48) != 0;
  sound.priority = row.Whole<uint8_t>(49);
  sound.priorityDelay = row.Time(50);
  sound.priorityStep = row.Whole<uint8_t>(51);
  if (hasChance) sound.chance = row.Whole<uint8_t>(84);
  sound.mostPlays = hasChance ? row.Whole<uint8_t>(85) : 0;
  sound.shufflesAgain = !hasChance || row.Whole<uint8_t>(86) != 0;
  return sound;
}

std::optional<SoundBank::Wave> ReadWave(const Row& row) {
  using enum SoundBank::Coding;
  // The kind is the index. Kinds 3 and 4 are kept as Unknown, while 6 and above refuse the wave.
  constexpr std::array kCodings{Adpcm, Adpcm, Layer2, Unknown, Unknown, Pcm};
  constexpr uint32_t kKindOfAnyRate = 4, kMostChannels = 8;
  const uint32_t kind = row.Whole<uint8_t>(2);
  if (kind >= kCodings.size()) return {};
  const SoundBank::Wave wave{.name = row.Text(0),
                             .bytes = row.Data(1),
                             .coding = kCodings[kind],
                             .channels = row.Whole<uint8_t>(3),
                             .isStreamed = row.Whole<uint8_t>(4) == 1,
                             .rate = row.Whole(5),
                             .frames = row.Whole(6)};
  // SoundTime divides by the rate, so zero is refused for every kind but one.
  if (wave.channels < 1 || wave.channels > kMostChannels || (!wave.rate && kind != kKindOfAnyRate)) return {};
  return wave;
}

/// `known` are the counts so far: a sound may be part of several others, and of itself.
std::optional<uint32_t> CountWaves(const SoundBank& bank, std::string_view name, uint32_t depth,
                                   Map<std::string_view, std::optional<uint32_t>>& known) {
  constexpr uint32_t kMostDepth = 32;
  const Sound* sound = bank.FindSound(name);
  if (!sound || depth > kMostDepth) return {};
  if (!sound->isGroup) return 1;
  // The empty count is entered before the children are visited. A group that comes back to itself
  // finds it and ends with nothing instead of recursing on. The place is written after the
  // recursion has added others, so Map must keep it valid meanwhile.
  const auto [place, isNew] = known.try_emplace(name);
  if (!isNew) return place->second;

  uint32_t sum = 0, most = 0;
  for (const std::string_view child : sound->children) {
    const auto waves = CountWaves(bank, child, depth + 1, known);
    if (!waves) return {};
    sum += *waves;
    most = std::max(most, *waves);
  }
  using enum SoundBank::GroupMode;
  // Children with 1 and 3 waves give 4 when all play and 3 when one is chosen. Other modes leave
  // the count empty.
  if (sound->mode == All) place->second = sum;
  if (sound->mode == Random || sound->mode == Sequence) place->second = most;
  return place->second;
}

template <class Key, class Value>
const Value* Find(const Map<Key, Value>& map, const Key& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second;
}

template <class Value>
const Value* At(const Vector<Value>& rows, uint32_t row) {
  return row < rows.size() ? &rows[row] : nullptr;
}

}  // namespace

bool SoundBank::Load(std::span<const uint8_t> file) {
  if (fileState_ == SoundFile::State::Loading) return false;
  Content content;
  const auto whole = UtfTable::Open(file);
  if (!whole) return false;
  // The table was opened only to check it and learn its size. Read opens this copy again, so that
  // the views point into the bank's own bytes and not into the caller's.
  content.bytes.assign(file.begin(), file.begin() + whole->Size());
  if (!content.Read()) return false;
  // The views stay good only because the move hands over the storage of the bytes; a copy would
  // leave them pointing at the old one. Whatever was found in the former content is invalid from
  // here on.
  content_ = std::move(content);
  return true;
}

bool SoundBank::LoadFile(const FilePlace& file) {
  if (fileState_ == SoundFile::State::Loading) return false;
  file_.Load(file);
  fileState_ = SoundFile::State::Loading;
  return true;
}

SoundFile::State SoundBank::PollLoad() {
  if (fileState_ != SoundFile::State::Loading) return fileState_;
  // The new state must be set before Load is called, which refuses while it is Loading.
  fileState_ = file_.Step();
  if (fileState_ == SoundFile::State::Loaded && !Load(file_.Bytes())) fileState_ = SoundFile::State::Failed;
  file_.Close();
  return fileState_;
}

bool SoundBank::Unload() {
  if (fileState_ == SoundFile::State::Loading) return false;
  content_ = {};
  fileState_ = SoundFile::State::Idle;
  return true;
}

bool SoundBank::Content::Read() {
  const auto main = UtfTable::Open(bytes);
  if (!main) return false;
  // These tables are gone when Read returns. What is kept from them has to lie in `bytes`.
  Tables tables;
  for (uint32_t row = 0; row < main->RowCount(); ++row) {
    const std::span<const uint8_t> data = main->Data(row, 2);
    // Data without the mark is passed over silently. A marked table that can't be opened is
    // logged, and the rest of the bank still loads.
    if (!UtfTable::IsMarked(data)) continue;
    if (auto table = UtfTable::Open(data)) {
      tables.Add(std::move(*table));
    } else {
      rex::Log("sound").warn("The bank's table \"{}\" is damaged", main->Text(row, 0));
    }
  }

  Map<std::string_view, uint32_t> limits;
  ForEachRow(tables.limits, [&](const Row& row) { limits.emplace(row.Text(0), row.Whole(1)); });
  // Of several with one name the first stays, since emplace doesn't overwrite.
  const auto keep = [](auto& map, const char* what, const Row& row, auto read) {
    if (read) {
      map.emplace(read->name, std::move(*read));
    } else {
      rex::Log("sound").warn("The {} \"{}\" is of an unknown kind", what, row.Text(0));
    }
  };
  // The whole is found over all sound tables before the first sound is read, as its parts depend
  // on it.
  ForEachRow(
      tables.sounds, [&](const Row& row) { keep(sounds, "sound", row, ReadSound(row, limits)); },
      FindOne(tables.sounds));
  ForEachRow(tables.waves, [&](const Row& row) { keep(waves, "wave", row, ReadWave(row)); });

  ForEachRow(tables.cues, [&](const Row& row) {
    // Each row stays in `cues`, so that CueAt follows the file, but only those whose sound exists
    // can be found by number. The first with a number keeps it.
    const Cue& cue = cues.emplace_back(Cue{.name = row.Text(0),
                                           .number = row.Whole(1),
                                           .sound = row.Text(2),
                                           .extra = row.Text(3),
                                           .flags = row.Whole<uint8_t>(4)});
    // A table that nobody knows may look like one of cues.
    if (sounds.contains(cue.sound)) cueRows.emplace(cue.number, cues.size() - 1);
  });
  Vector<std::span<const uint8_t>> curveTables;
  ForEachRow(tables.curves, [&](const Row& row) { curveTables.push_back(row.Data(3)); });
  // The end of the range is worked out from the curves together, hence one pass to collect them
  // and another to read.
  const uint16_t endOfRange = CurveSet::FindEndOfRange(curveTables);
  ForEachRow(tables.curves, [&](const Row& row) {
    if (row.Whole<uint8_t>(2) != 0) return;  // of another kind
    // The size before the curve is added is its row, so this has to come first. Rows skipped above
    // take no number.
    curvesRows.emplace(row.Text(1), curves.size());
    curves.emplace_back(row.Text(1), row.Text(0), row.Whole<uint8_t>(4) * kHundredth,
                        CurveSet::ReadCurves(row.Data(3), endOfRange));
  });
  return true;
}

const SoundBank::Cue* SoundBank::FindCue(uint32_t number) const {
  // The map holds rows and not pointers, because the vector may move its cues as it grows.
  const uint32_t* row = Find(content_.cueRows, number);
  return row ? CueAt(*row) : nullptr;
}
const SoundBank::Cue* SoundBank::FindCue(std::string_view name) const {
  // Goes through the cues in the order of the file, and also finds those whose sound is missing.
  const auto cue = std::ranges::find(content_.cues, name, &Cue::name);
  return cue == content_.cues.end() ? nullptr : &*cue;
}
const SoundBank::Sound* SoundBank::FindSound(std::string_view name) const { return Find(content_.sounds, name); }
const SoundBank::Wave* SoundBank::FindWave(std::string_view name) const { return Find(content_.waves, name); }
const CurveSet* SoundBank::FindCurves(std::string_view name) const {
  const uint32_t* row = Find(content_.curvesRows, name);
  return row ? CurvesAt(*row) : nullptr;
}
const SoundBank::Cue* SoundBank::CueAt(uint32_t row) const { return At(content_.cues, row); }
const CurveSet* SoundBank::CurvesAt(uint32_t row) const { return At(content_.curves, row); }

std::optional<uint32_t> SoundBank::CountWaves(std::string_view sound) const {
  Map<std::string_view, std::optional<uint32_t>> known;
  // The member hides the free function of the same name, so the namespace has to be given.
  return title::CountWaves(*this, sound, 0, known);
}

Vector<std::string_view> SoundBank::ListControls(std::string_view sound) const {
  Vector<std::string_view> controls, names{sound};
  Set<std::string_view> seen;
  while (!names.empty()) {
    const Sound* next = FindSound(names.back());
    names.pop_back();
    // Ends circles and visits shared parts once. A missing part is skipped here, where CountWaves
    // would give up.
    if (!next || !seen.insert(next->name).second) continue;
    for (const std::string_view control : next->controls) {
      if (std::ranges::find(controls, control) == controls.end()) controls.push_back(control);
    }
    // The names are a stack: added in reverse, the first child is taken next, with its own
    // children before its siblings.
    names.insert(names.end(), next->children.rbegin(), next->children.rend());
  }
  return controls;
}

// Without an archive the place is empty. The streamed wave's name serves as the path.
FilePlace SoundBank::PlaceOf(const Wave& wave) const { return archive_ ? archive_->Locate(wave.name) : FilePlace{}; }
bool SoundBank::HasStreamedWaves() const {
  return std::ranges::any_of(content_.waves, [](const auto& wave) { return wave.second.isStreamed; });
}

}  // namespace title
