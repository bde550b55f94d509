/*
 * Lays out rows and texts in the title's memory and files in its folders, then checks what
 * SoundTablesGet makes of them. A test puts its rows in place first, writes its files, calls Load
 * and asks for the tables last, because the first call reads them. Damaged rows and misleading
 * files stand among the good ones, so the tests also show what is passed over.
 */
#include "title/engine/sound/sound_tables.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "sample/writers/data_block_writer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/found/empty_game_test_util.h"
#include "title/engine/sound/sound_rows.h"
#include "title/engine/sound/sounds.h"

namespace title {
namespace {

/// Its tables and texts lie one behind the other.
class SoundTablesTest : public EmptyGame {
 protected:
  template <class Row>
  Row* Add(int count) {
    // The rows are handed out unfilled at the title's address next_; callers write them through
    // the host pointer before Load.
    Row* const rows = static_cast<Row*>(HostPointer(next_));
    // Rounds up to a multiple of 4 and leaves a gap of 16 to 19 bytes: 8 bytes of text move next_
    // by (8 + 19) & ~3 = 24.
    next_ += (uint32_t(count * sizeof(Row)) + 19) & ~3u;
    return rows;
  }
  Ptr<const char> AddText(const std::string& text) {
    // One more byte for the terminating zero; strcpy returns where the copy begins, which becomes
    // the title's pointer.
    return std::strcpy(Add<char>(int(text.size()) + 1), text.c_str());
  }

  const GameFiles files_;

 private:
  uint32_t next_ = 0x8258B000;
};

TEST_F(SoundTablesTest, AreFoundInTheTitlesData) {
  SoundBankRow* const banks = Add<SoundBankRow>(kSoundBankFiles);
  // One row more than there is music: the row in front takes the name of the speech file below.
  MusicRow* const before = Add<MusicRow>(1 + kMusicFiles);
  MusicRow* const music = before + 1;
  s32* const codes = Add<s32>(1 + kSpokenLines) + 1;
  // The three letters and their zero fill exactly the one s32 in front of the codes.
  std::strcpy(reinterpret_cast<char*>(codes - 1), "BGM");
  CueRow* const cues = Add<CueRow>(kCueRows);
  SpeakerRow* const speakers = Add<SpeakerRow>(kSpeakerRows);
  // The rows are not in the order of bankFiles: this first one is expected at 1, the second at 0.
  banks[0] = {AddText("a_bnk.bnk"), 1, 5};
  banks[1] = {AddText("engines"), 0, 5};
  AddText("./data/noises.dat");

  files_.Write("bgm/a_bnk.bnk", "@UTF and more");  // as long a name as that of the speech
  // Has the right name but neither the ending nor the content of a bank; engines.bnk must be
  // preferred.
  files_.Write("se/engines.txt", "no bank");
  files_.Write("se/engines.bnk", "@UTF and more");
  files_.Write("data/noises.dat",
               sample::MakeIndexedBlock(
                   {{"bang", 0x10005}, {"boom", 6}, {"clang", 7}, {"none", ~0u}, {"voice", 0x20001}}, true));
  files_.Write("bgm/lines.bnk", "speech");
  files_.Write("bgm/copy1.bnk", "speech that the title doesn't play");
  files_.Write("bgm/readme", "");
  before[0] = AddText("lines.bnk");
  for (int i = 0; i < kMusicFiles; ++i) {
    // Number 7 alone gets another ending, and so is expected to have no cue although its row gives
    // a length.
    const std::string name = "piece" + std::to_string(i) + (i == 7 ? ".mus" : ".snd");
    files_.Write("bgm/" + name, "music");
    music[i] = AddText(name);
  }
  for (int i = 0; i < kSpokenLines; ++i) codes[i] = 'U' << 24 | i / 100 << 16 | 'C' << 8 | i % 100;
  for (int i = 0; i < kCueRows; ++i) cues[i] = {1 + i % 2, float(i + 1)};
  for (int i = 0; i < kSpeakerRows; ++i) speakers[i] = {0x10000u + uint32_t(i), 0.5f, 0.25f, 0};
  cues[kMusicFiles + 300].seconds = 1e30f;
  speakers[9].front = 1e30f;
  Load();

  const SoundTables& tables = SoundTablesGet();
  EXPECT_EQ(tables.bankFiles[1], "bgm/a_bnk.bnk");
  EXPECT_EQ(tables.bankFiles[0], "se/engines.bnk");
  EXPECT_EQ(tables.soundNamesFile, "data/noises.dat");
  EXPECT_EQ(tables.musicFiles[3], "bgm/piece3.snd");
  EXPECT_EQ(tables.speechFile, "bgm/lines.bnk");
  const SoundCue* const line = tables.FindCue('U' << 24 | 2 << 16 | 'C' << 8 | 14);
  ASSERT_TRUE(line);
  EXPECT_EQ(line->speechEntry, 214);
  EXPECT_EQ(line->seconds, kMusicFiles + 214 + 1);
  EXPECT_FALSE(line->isMono);
  ASSERT_TRUE(tables.FindCue(6));
  EXPECT_EQ(tables.FindCue(6)->speechEntry, -1);
  EXPECT_TRUE(tables.FindCue(6)->isMono);
  EXPECT_FALSE(tables.FindCue(7)) << "no length is known of a file of another kind";
  EXPECT_EQ(tables.BalanceOf(0x10003).rear, 0.25f);
  // A sound without a row keeps the default of 1.
  EXPECT_EQ(tables.BalanceOf(0x103FF).rear, 1);
  EXPECT_EQ(tables.BalanceOf(0x10009).front, 1) << "a row that can't be right";
  EXPECT_EQ(tables.FindCue('U' << 24 | 3 << 16 | 'C' << 8)->seconds, 0);
}

TEST_F(SoundTablesTest, BanksAreKnownByTheirSounds) {
  SoundBankRow* const banks = Add<SoundBankRow>(kSoundBankFiles);
  banks[0] = {AddText("common"), 1, 5};  // the title adds the rest
  banks[1] = {AddText("engines"), 0, 5};
  const auto writeBank = [&](const char* file, Sound sound) {
    sample::SoundBankWriter bank;
    bank.AddCodedWave("any", {.bytes = "any", .rate = 22050});
    // A bank's file holds only the lower half of an id: kSoundCursor, 0x10089, is written as 0x89.
    bank.Add(sound & 0xFFFF, "any");
    files_.Write(file, bank.Finish());
  };
  writeBank("other.bin", kSoundDecide);
  writeBank("se/common_se.bin", kSoundCursor);
  writeBank("se/engines_se.bin", kSoundEngine);
  // Begins like a bank and ends at once; the search has to get past it.
  files_.Write("cut.bin", "@UTF");
  Load();
  EXPECT_EQ(SoundTablesGet().bankFiles[0], "se/engines_se.bin");
  EXPECT_EQ(SoundTablesGet().bankFiles[1], "se/common_se.bin");
}

TEST_F(SoundTablesTest, AreEmptyInAGameWithoutThem) {
  CueRow* const cues = Add<CueRow>(kCueRows);
  // Rows that are all alike and hold numbers that could pass for gains, with no speaker rows
  // beside them.
  std::fill_n(cues, kCueRows, CueRow{0, 0.5f});
  Load();
  const SoundTables& tables = SoundTablesGet();
  EXPECT_EQ(tables.BalanceOf(0).front, 1) << "lengths are no gains";
  // The joined text is empty only if all four names are.
  EXPECT_EQ(tables.bankFiles[1] + tables.musicFiles[0] + tables.speechFile + tables.soundNamesFile, "");
  EXPECT_FALSE(tables.FindCue(0));
}

}  // namespace
}  // namespace title
