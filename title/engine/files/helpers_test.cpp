#include <gtest/gtest.h>

#include <string>

#include "title/engine/files/checksum.h"
#include "title/engine/files/text.h"
#include "title/game/saves/options_record.h"
#include "title/game/session/credits.h"

namespace title {
namespace {

void SetCreditOption(uint8_t value) {
  OptionsRecord record = OptGetRecord();
  record.options[0] = value;
  OptSetRecord(record);
}

TEST(Credits, LastAsLongAsTheOptionSays) {
  const struct {
    uint8_t option;
    int credits;
  } cases[] = {{0, 3}, {1, 5}, {2, 7}, {3, 9}, {200, 3}};
  for (const auto& [option, credits] : cases) {
    SetCreditOption(option);
    EXPECT_EQ(CreditsShown(), credits);
    EXPECT_TRUE(CreditTake(CreditUse::StartGame));
    for (int taken = 1; taken < credits; ++taken) {
      EXPECT_TRUE(OptModeIsTwo(CreditUse::Continue));
      EXPECT_TRUE(CreditTake(CreditUse::Continue));
    }
    EXPECT_FALSE(OptModeIsTwo(CreditUse::Continue));
    EXPECT_FALSE(CreditTake(CreditUse::Continue));
    EXPECT_TRUE(OptModeIsTwo(CreditUse::StartGame));
  }
}

TEST(Credits, FreePlayTakesNone) {
  SetCreditOption(0);
  CreditTake(CreditUse::StartGame);
  SetCreditOption(4);
  for (int i = 0; i < 9; ++i) EXPECT_TRUE(CreditTake(CreditUse::Continue));
  SetCreditOption(0);
  EXPECT_TRUE(CreditTake(CreditUse::Continue));
  EXPECT_TRUE(CreditTake(CreditUse::Continue));
  EXPECT_FALSE(CreditTake(CreditUse::Continue));
}

TEST(Checksum, IsCrc32WithoutItsFinalComplement) {
  EXPECT_EQ(Crc32Compute("abc", 3), 0xCADBBE3D);
  EXPECT_EQ(Crc32Compute(nullptr, 0), 0xFFFFFFFF);
}

TEST(Text, CopiesInSmallLetters) {
  char target[16];
  std::fill_n(target, sizeof target, 'x');
  EXPECT_EQ(StrCopyLower("A[b`Z\xC4\x31", target), 7u);
  EXPECT_EQ(std::string(target, 9), std::string("a[b`z\xC4\x31\0x", 9));
}

}  // namespace
}  // namespace title
