/*
 * Checks how many continues an option value allows, and that free play doesn't touch the counter.
 * The counter outlasts a test, so both tests start a game before they continue.
 */
#include "title/game/session/credits.h"

#include <gtest/gtest.h>

#include "title/game/saves/options_record.h"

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
    // The last row is an option beyond the known ones, which counts like option 0.
    int credits;
  } cases[] = {{0, 3}, {1, 5}, {2, 7}, {3, 9}, {200, 3}};
  for (const auto& [option, credits] : cases) {
    SetCreditOption(option);
    EXPECT_EQ(CreditsShown(), credits);
    EXPECT_TRUE(CreditTake(CreditUse::StartGame));
    // The start has already taken one: with 3 credits this runs for 1 and 2.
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
  // Back from free play, the 2 credits left by the start are still there.
  SetCreditOption(0);
  EXPECT_TRUE(CreditTake(CreditUse::Continue));
  EXPECT_TRUE(CreditTake(CreditUse::Continue));
  EXPECT_FALSE(CreditTake(CreditUse::Continue));
}

}  // namespace
}  // namespace title
