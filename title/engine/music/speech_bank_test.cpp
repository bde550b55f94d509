/*
 * Writes banks with the sample writer, loads them through SpeechBank and checks the ranges that
 * Find returns against the bytes of the file. Besides a whole bank it tries banks that are lines
 * of another bank, and files that are cut, altered or removed. Load stands in for the game's
 * frames by calling Step until the bank is no longer loading.
 */
#include "title/engine/music/speech_bank.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <thread>

#include "runtime/app/log.h"
#include "sample/writers/speech_writer.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

void Load(SpeechBank& bank) {
  bank.Open("game:\\speech.bin");
  // Nothing can be found yet, however fast the read is, because only Step takes in its result.
  EXPECT_FALSE(bank.Find(0));
  for (; bank.IsLoading(); bank.Step()) std::this_thread::yield();
}

TEST(SpeechBank, KnowsWhereEachLineIs) {
  const GameFiles files;
  std::vector<std::string> lines;
  // Sizes go from 1 to 6590 bytes, so lines take 1 to 4 sectors. So many lines also need a
  // directory of more than one sector, which makes the bank read twice.
  for (uint32_t i = 0; i < 942; ++i) lines.push_back(std::to_string(i) + std::string(i * 7, '.'));
  const std::string file = sample::MakeSpeechBank(lines);
  files.Write("speech.bin", file);
  SpeechBank bank;
  Load(bank);
  for (size_t i = 0; i < lines.size(); ++i) {
    const auto line = bank.Find(static_cast<int32_t>(i));
    ASSERT_TRUE(line);
    EXPECT_EQ(file.substr(size_t{line->firstSector} * 2048, lines[i].size()), lines[i]);
    EXPECT_EQ(line->sectors, (lines[i].size() + 2047) / 2048);
    EXPECT_EQ(line->bytes, lines[i].size());
  }
  EXPECT_FALSE(bank.Find(-1));
  EXPECT_FALSE(bank.Find(static_cast<int32_t>(lines.size())));
}

TEST(SpeechBank, MayBeALineOfAnother) {
  const GameFiles files;
  const std::string inner = sample::MakeSpeechBank({"one", std::string(3000, '2')});
  // The inner bank has its directory in sector 0, "one" in sector 1 and the long line in 2 and 3.
  // Its copy is cut after two sectors and so keeps only "one".
  const std::string outer = sample::MakeSpeechBank({"before", inner, inner.substr(0, 2 * 2048), "behind"});
  files.Write("speech.bin", outer);
  SpeechBank bank;
  Load(bank);
  std::array<SpeechBank, 4> banks;  // all at a time
  for (int32_t i = 0; i < 4; ++i) banks[i].Open(bank, i + 1);
  while (std::ranges::any_of(banks, &SpeechBank::IsLoading)) {
    for (SpeechBank& inside : banks) inside.Step();
  }
  EXPECT_EQ(banks[0].Path(), bank.Path());
  ASSERT_TRUE(banks[0].Find(1));
  EXPECT_EQ(outer.substr(size_t{banks[0].Find(1)->firstSector} * 2048, 3000), std::string(3000, '2'));
  EXPECT_TRUE(banks[1].Find(0));
  EXPECT_FALSE(banks[1].Find(1)) << "it lies behind the line's end";
  EXPECT_FALSE(banks[2].Find(0)) << "no bank";
  EXPECT_FALSE(banks[3].Find(0)) << "no line";
}

TEST(SpeechBank, SurvivesDamage) {
  const GameFiles files;
  const std::string file = sample::MakeSpeechBank({"one", "two", std::string(3000, '3')});
  SpeechBank bank;
  const auto expectNothingOutside = [&](const std::string& bytes) {
    files.Write("speech.bin", bytes);
    Load(bank);
    for (int32_t i = 0; i < 5; ++i) {
      const auto line = bank.Find(i);
      if (!line) continue;
      // The last sector may be partly filled, so a line may end up to 2047 bytes behind the file's
      // end.
      EXPECT_LE((size_t{line->firstSector} + line->sectors) * 2048, bytes.size() + 2047);
    }
  };
  // Damaged banks are expected to warn, and there are well over a hundred of them here.
  rex::Log("music").set_level(spdlog::level::off);
  // Byte by byte through the directory's entries, then in larger steps through the lines.
  for (size_t size = 0; size < file.size(); size += size < 40 ? 1 : 500) expectNothingOutside(file.substr(0, size));
  for (size_t place = 0; place < 32; ++place) {
    for (const char wrong : {'\0', '\1', '\x7F', '\xFF'}) {
      std::string bytes = file;
      bytes[place] = wrong;
      expectNothingOutside(bytes);
    }
  }
  rex::Log("music").set_level(spdlog::level::info);
  // Three sectors hold the directory, "one" and "two"; the third line would begin in the next.
  files.Write("speech.bin", file.substr(0, 3 * 2048));
  Load(bank);
  EXPECT_TRUE(bank.Find(1)) << "the end of the file is missing";
  EXPECT_FALSE(bank.Find(2));
  files.Remove("speech.bin");
  Load(bank);
  EXPECT_FALSE(bank.Find(0));
}

}  // namespace
}  // namespace title
