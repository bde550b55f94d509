/*
 * Finds out which files and numbers the title's sounds have. As the places of its tables aren't
 * known, each is described by its number of rows and by tests that a row, a pair of rows or the
 * whole has to pass. ReadTables gathers the results once, on the first call of SoundTablesGet, and
 * falls back on the contents of files where the list of banks gives no name. The speech file is
 * looked for after banks and music, because it is known by being neither.
 */
#include "title/engine/sound/sound_tables.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <string>

#include "runtime/console/folder.h"
#include "title/engine/files/data_block.h"
#include "title/engine/files/file.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/found/found_file.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"
#include "title/engine/mixer/sound_bank.h"
#include "title/engine/sound/sound_rows.h"
#include "title/engine/sound/sounds.h"

namespace title {
namespace {

// Keeps the slash at the end. Without a slash, npos + 1 is 0: the folder is empty, and NameOf
// gives the whole path.
std::string FolderOf(std::string_view path) { return std::string(path.substr(0, path.rfind('/') + 1)); }
std::string_view NameOf(std::string_view path) { return path.substr(path.rfind('/') + 1); }
/// The four last characters, or all of a shorter text.
std::string_view EndingOf(std::string_view text) { return text.substr(text.size() - std::min<size_t>(text.size(), 4)); }

constexpr std::string_view kSoundBankStart = "@UTF";
String SoundBankFileOf(const SoundBankRow& row) {
  const std::string_view name = TextAt(row.name);
  return name.empty() ? String() : FileNamed(name, kSoundBankStart);
}
bool IsSoundBankRow(const SoundBankRow& row) {
  return (row.slot == 0 || row.slot == 1) && !SoundBankFileOf(row).empty();
}
// With two rows and the slots 0 and 1, this makes them fill both.
bool HaveOtherSlots(const SoundBankRow& row, const SoundBankRow& other) { return row.slot != other.slot; }
const FoundTable<SoundBankRow> kSoundBanks{
    {.name = "the list of sound banks", .rows = kSoundBankFiles, .fits = IsSoundBankRow, .suits = HaveOtherSlots}};

/// A bank whose name isn't that of its file is known by one of its sounds.
template <Sound kSound>
bool HoldsSound(LoadedFile& file) {
  SoundBank bank;
  // Only the lower half of a sound's number is its cue; the upper half is the slot, which the bank
  // itself doesn't tell.
  return bank.Load(file.Bytes()) && bank.FindCue(kSound & 0xFFFF);
}
// In the order of the slots, since ReadTables picks the test by slot.
constexpr FoundFile::Holds* kHoldsBank[kSoundBankFiles]{HoldsSound<kSoundEngine>, HoldsSound<kSoundCursor>};

/// With its ending, as it is opened under this name.
String MusicFileOf(const MusicRow& row) {
  const std::string_view name = TextAt(row);
  // A name without a dot, or with a folder in it, is no row of this table.
  return name.find('.') == name.npos || name.find('/') != name.npos ? String() : FileNamed(name);
}
bool IsMusicRow(const MusicRow& row) { return !MusicFileOf(row).empty(); }
bool HaveOneFolder(const MusicRow& row, const MusicRow& other) {
  return FolderOf(MusicFileOf(row)) == FolderOf(MusicFileOf(other));
}
/// The ending of most music files. Others have no length in the title's data.
std::string_view UsualEnding(std::span<const MusicRow> rows) {
  const auto count = [rows](std::string_view ending) {
    return std::ranges::count_if(rows, [&](const MusicRow& row) { return EndingOf(TextAt(row)) == ending; });
  };
  std::string_view usual;
  for (const MusicRow& row : rows) {
    // Only a greater count replaces the ending found so far, so of two that are equally frequent
    // the first in the list wins.
    if (const std::string_view ending = EndingOf(TextAt(row)); count(ending) > count(usual)) usual = ending;
  }
  return usual;
}
int CountOtherEndings(std::span<const MusicRow> rows) {
  const std::string_view usual = UsualEnding(rows);
  return int(std::ranges::count_if(rows, [&](const MusicRow& row) { return EndingOf(TextAt(row)) != usual; }));
}
const FoundTable<MusicRow> kMusic{
    {.name = "music", .rows = kMusicFiles, .fits = IsMusicRow, .suits = HaveOneFolder, .oddness = CountOtherEndings}};

/// As SndCueCodeParse makes it: a letter, a number of two digits, a character, another number.
bool IsCueCode(const s32& row) {
  // "U002014" is the code 0x5500320E: the letter U, the number 0, the character '2' and 14. The
  // last byte isn't tested, as a number up to 255 can have each of its values.
  const uint32_t code = uint32_t(+row), letter = code >> 24, number = code >> 16 & 0xFF, character = code >> 8 & 0xFF;
  return letter >= 'A' && letter <= 'Z' && number <= 99 && character >= '0' && character <= 'Z';
}
/// Capitals of a text right before the table look like codes with high numbers.
int CountCapitals(std::span<const s32> rows) {
  // The letters "SOUN" pass as a code, because O is 79 and so a number up to 99. From 65 on, which
  // is 'A', a number is counted as suspect.
  return int(std::ranges::count_if(rows, [](uint32_t code) { return (code >> 16 & 0xFF) >= 'A'; }));
}
const FoundTable<s32> kCueCodes{
    {.name = "spoken lines", .rows = kSpokenLines, .fits = IsCueCode, .oddness = CountCapitals}};

bool IsCueRow(const CueRow& row) {
  constexpr float kLongest = 3600;
  // Written so that a length that is not a number fails, as every comparison with it is false.
  return row.kind >= -1 && row.kind <= 8 && row.seconds > 0.01f && row.seconds <= kLongest;
}
const FoundTable<CueRow> kCueLengths{{.name = "the lengths of music and speech", .rows = kCueRows, .fits = IsCueRow}};

bool IsSpeakerRow(const SpeakerRow& row) {
  const auto isGain = [](float gain) { return gain >= 0 && gain <= 4 && IsSensible(gain); };
  // The sound has to be of bank 0 or 1, and a row with both gains at zero is refused.
  return row.sound >> 16 <= 1 && isGain(row.front) && isGain(row.rear) && row.front + row.rear > 0;
}
/// Other tables begin their rows with a number and some gains or seconds, too. Here each has another sound.
int CountRepeated(std::span<const SpeakerRow> rows) {
  std::set<uint32_t> sounds;
  for (const SpeakerRow& row : rows) sounds.insert(row.sound);
  // 145 rows with 140 different sounds give 5.
  return int(rows.size() - sounds.size());
}
bool AreOfTwoSounds(const SpeakerRow& row, const SpeakerRow& other) { return row.sound != other.sound; }
const FoundTable<SpeakerRow> kSpeakers{{.name = "speaker gains",
                                        .rows = kSpeakerRows,
                                        .fits = IsSpeakerRow,
                                        .suits = AreOfTwoSounds,
                                        .oddness = CountRepeated}};

/// Most names have to be those of sounds, not all.
bool HoldsSoundNames(LoadedFile& file) {
  // The entries can only be walked once the block is fixed up.
  if (!DataBlockFixUp(file)) return false;
  int names = 0, sounds = 0;
  for (const DataBlockEntry& entry : DataBlockEntries(*file.Start<DataBlock>())) {
    if (!entry.name) continue;
    ++names;
    sounds += entry.value >> 16 <= 1;
  }
  // More than half: of ten names six are enough and five aren't. A block without names fails, as 0
  // isn't greater than 0.
  return 2 * sounds > names;
}
const FoundFile kSoundNames{"the names of sounds", HoldsSoundNames, ""};

/// The file beside the music that is neither music nor a bank. Its name has nine characters, and is in the title's
/// data.
String FindSpeechFile(const SoundTables& tables) {
  const auto isKnown = [&](const String& path) {
    return std::ranges::count(tables.musicFiles, path) > 0 || std::ranges::count(tables.bankFiles, path) > 0;
  };
  // Gives the folder to search. It is the same for all music, as HaveOneFolder asks for.
  const auto first = std::ranges::find_if_not(tables.musicFiles, &String::empty);
  if (first == std::end(tables.musicFiles)) return {};
  const std::string folder = FolderOf(*first);
  Vector<String> others;
  for (const std::string& name : console::ListFiles((std::string(FileSearchRoot()) + "\\" + folder).c_str())) {
    const String path = String(folder) + String(name);
    if (name.find('/') == name.npos && !isKnown(path)) others.push_back(path);
  }
  // The marks of the name are only used to choose between several files: a single one is taken
  // whatever it is called. If none has nine characters, the result is empty.
  if (others.size() > 1) std::erase_if(others, [](const String& path) { return NameOf(path).size() != 9; });
  const auto isNamed = [](const String& path) { return IsNamedInData(NameOf(path)); };
  // Moves the files named in the data to the front and keeps the order otherwise, so without such
  // a name the first one listed is taken.
  if (others.size() > 1) std::ranges::stable_partition(others, isNamed);
  return others.empty() ? String() : others.front();
}

void ReadCues(SoundTables& tables) {
  const std::span<const MusicRow> music = kMusic.Rows();
  const std::span<const s32> codes = kCueCodes.Rows();
  const std::span<const CueRow> lengths = kCueLengths.Rows();
  const auto add = [&](int32_t code, int32_t entry, size_t row) {
    // Without a usable row the cue counts as mono and gets the length 0, which stands for unknown.
    const CueRow cue = !lengths.empty() && IsCueRow(lengths[row]) ? lengths[row] : CueRow{};
    tables.cues.push_back({code, entry, cue.kind <= 1, cue.seconds});
  };
  const std::string_view ending = UsualEnding(music);
  for (size_t i = 0; i < music.size(); ++i) {
    // The code is the place in the whole list, so files that are skipped leave gaps and the others
    // keep their numbers.
    if (EndingOf(TextAt(music[i])) == ending) add(int32_t(i), -1, i);
  }
  for (size_t i = 0; i < codes.size(); ++i) add(codes[i], int32_t(i), kMusicFiles + i);
  // FindCue searches by halves and needs this order. Music comes first, with codes below 23, as
  // spoken lines have a letter in their top byte. Of equal codes the one added first is found.
  std::ranges::stable_sort(tables.cues, {}, &SoundCue::code);
}

void LogFile(std::string_view what, const String& path) {
  if (path.empty()) return LogMissing(what, "no file looks like it");
  LogFound(what, path);
}

SoundTables ReadTables() {
  SoundTables tables;
  // Without a game all stays empty, and whoever needs tables can fill them in through
  // SoundTablesGet.
  if (!IsGameLoaded()) return tables;
  for (const SoundBankRow& row : kSoundBanks.Rows()) {
    if (row.slot == 0 || row.slot == 1) tables.bankFiles[row.slot] = SoundBankFileOf(row);
  }
  for (int slot = 0; slot < kSoundBankFiles; ++slot) {
    String& file = tables.bankFiles[slot];
    // Only for a slot that the list left open: the bank is then known by a sound that it holds.
    if (file.empty()) file = FileThatHolds(kSoundBankStart, kHoldsBank[slot]);
  }
  tables.soundNamesFile = kSoundNames.Path();
  std::ranges::transform(kMusic.Rows(), tables.musicFiles, MusicFileOf);
  tables.speechFile = FindSpeechFile(tables);
  ReadCues(tables);
  for (const SpeakerRow& row : kSpeakers.Rows()) {
    // Of several rows for one sound the first counts, as try_emplace leaves an entry that is
    // there.
    if (IsSpeakerRow(row)) tables.balances.try_emplace(row.sound, row.front, row.rear);
  }
  LogFile("sound bank 0", tables.bankFiles[0]);
  LogFile("sound bank 1", tables.bankFiles[1]);
  LogFile("speech", tables.speechFile);
  return tables;
}

}  // namespace

const SoundCue* SoundTables::FindCue(int32_t code) const {
  // Gives the first cue whose code isn't smaller, which may be another one or the end, so the code
  // is compared again.
  const auto cue = std::ranges::lower_bound(cues, code, {}, &SoundCue::code);
  return cue != cues.end() && cue->code == code ? &*cue : nullptr;
}

SoundBalance SoundTables::BalanceOf(uint32_t sound) const {
  const auto found = balances.find(sound);
  // A sound without a row gets the default balance, so callers needn't ask whether it is listed.
  return found == balances.end() ? SoundBalance{} : found->second;
}

SoundTables& SoundTablesGet() {
  // Read once, at the first call. Callers get the object itself, so what they change holds for all
  // later calls.
  static SoundTables tables = ReadTables();
  return tables;
}

}  // namespace title
