/*
 * Runs the table of texts through the real file loader and checks which text each number gives,
 * before and after loading and with the buttons swapped. A second test feeds damaged tables to
 * StrTableConvert.
 */
#include "title/engine/text/strings.h"

#include "sample/writers/string_table_writer.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/text/string_table.h"

namespace title {
namespace {

TEST(StringsTest, GivesTheTextsOfTheLanguage) {
  const GameFiles files;
  // "Start" is only in this table, so the empty text 100 below shows that the one in "en/" was
  // taken.
  files.Write("text/strings.dat", sample::MakeStringTable({{100, "Start"}}));
  files.Write("en/text/strings.dat",
              sample::MakeStringTable({{0, "B"}, {38, "B38"}, {39, "A"}, {77, "A38"}, {817, "last"}}));
  EXPECT_EQ(StrGetById(0), nullptr);
  StrTableLoadStart();
  while (StrTableLoadPoll()) {
    // Ends the loop if loading fails, since the poll would go on returning true.
    ASSERT_FALSE(FileLoaderHasFailed());
    EXPECT_EQ(StrGetById(39), nullptr);
    FileLoaderTick();
  }
  // Without the swap, 0 and 38 lead to 39 and 77. Number 39 itself isn't moved.
  EXPECT_STREQ(StrGetById(0), "A");
  EXPECT_STREQ(StrGetById(38), "A38");
  EXPECT_STREQ(StrGetById(39), "A");
  EXPECT_STREQ(StrGetById(100), "");
  EXPECT_STREQ(StrGetById(817), "last");
  EXPECT_EQ(StrGetById(818), nullptr);
  EXPECT_EQ(StrGetById(-1), nullptr);
  sysState.hasSwappedButtons = true;
  EXPECT_STREQ(StrGetById(0), "B");
  EXPECT_STREQ(StrGetById(38), "B38");
  // Other tests share this state.
  sysState.hasSwappedButtons = false;
}

TEST(StringsTest, SurvivesDamage) {
  // Walks through each text that StrGetById could return, so that a bad pointer shows.
  const auto read = [](void* data) {
    size_t length = 0;
    const auto texts = static_cast<const Ptr<const char>*>(data);
    for (int i = 0; i < 818; ++i) length += std::strlen(texts[i]);
    EXPECT_LT(length, 1'000'000u);
  };
  ExpectSurvivesDamage(sample::MakeStringTable({{0, "one"}, {817, "two"}}), StrTableConvert, read);
}

}  // namespace
}  // namespace title
