/*
 * Fills the title's tables of banks, music and spoken lines, and hands back the paths under which
 * the sound files are to be written. A table is made at the first call that needs it and filled
 * with a usual row, so places that nobody sets still hold something. Music and spoken lines share
 * the table of cues: music lies at its own number, and lines follow behind the room for music in
 * the order of the calls.
 */
#include "sample/sound_tables.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "sample/sample.h"
#include "sample/tables.h"
#include "title/engine/sound/sound_rows.h"

namespace sample {
namespace {

constexpr const char* kFolder = "streams/";

/// A table of the title's data, full of such rows at first.
template <class Row>
std::span<Row> MakeTable(int rows, const Row& usual) {
  const std::span table = AddTable<Row>(TablePlace::Sounds, size_t(rows));
  std::ranges::fill(table, usual);
  return table;
}

std::span<title::CueRow> CueRows() {
  static const auto rows = MakeTable<title::CueRow>(title::kCueRows, {0, 1});
  return rows;
}

}  // namespace

std::string AddSoundBank(int slot, std::string_view name) {
  static const auto rows = MakeTable<title::SoundBankRow>(title::kSoundBankFiles, {});
  rows[size_t(slot)] = {AddText(name), slot, 0};
  return kFolder + std::string(name) + ".bank";
}

std::string AddSoundNames() { return AddFileName("sound/names.bin"); }

std::string AddMusic(int number, std::string_view fileName, float seconds) {
  const title::MusicRow name = AddText(fileName);
  static const auto rows = MakeTable<title::MusicRow>(title::kMusicFiles, name);
  rows[size_t(number)] = name;
  CueRows()[size_t(number)].seconds = seconds;
  return kFolder + std::string(fileName);
}

void AddSpokenLine(int32_t code, float seconds, bool isMono) {
  static const auto codes = [] {
    const auto table = MakeTable<guest::s32>(title::kSpokenLines, 0);
    // Places without a line hold codes that differ from one another: place 214 gets the bytes 5A
    // 02 30 0E.
    for (int i = 0; i < title::kSpokenLines; ++i) table[size_t(i)] = 'Z' << 24 | i / 100 << 16 | '0' << 8 | i % 100;
    return table;
  }();
  static int entries = 0;
  // Thrown before anything is written, so the tables stay as they were.
  if (entries == title::kSpokenLines) throw std::length_error("the title has no room for another spoken line");
  codes[size_t(entries)] = code;
  CueRows()[size_t(title::kMusicFiles + entries)] = {isMono ? 1 : 2, seconds};
  ++entries;
}

std::string SpeechBankPath() { return kFolder + std::string("speech.pk"); }

}  // namespace sample
