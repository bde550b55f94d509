/*
 * Checks that locked program switches outlast writes and resets, by comparing the values of all
 * numbers below kSwitchCount after a run of setter calls.
 */
#include <vector>

#include "title/engine/models/program_switches.h"

#include <gtest/gtest.h>

namespace title {
namespace {

std::vector<int32_t> AllSwitches() {
  std::vector<int32_t> values;
  for (int i = 0; i < kSwitchCount; ++i) values.push_back(ProgramSwitchGet(i));
  return values;
}

TEST(ProgramSwitches, KeepWhatIsLocked) {
  ProgramSelectReset();
  for (const int stranger : {-1, 0, kSwitchCount}) {
    GfxSlotSetWord(stranger, 9);
    GfxSlotSetLocked(stranger, 9);
    GfxSlotSetUnlocked(stranger, 9);
  }
  EXPECT_EQ(AllSwitches(), std::vector<int32_t>(kSwitchCount));

  GfxSlotSetWord(kSwitchItem, 1);
  GfxSlotSetWord(kSwitchVariant, 1);
  GfxSlotSetLocked(kSwitchShadow, 1);
  // A second lock replaces the first value, while the plain 3 is ignored, so 2 outlasts the reset.
  // Numbers 2 and 4 default to 1.
  GfxSlotSetLocked(kSwitchShadow, 2);
  GfxSlotSetWord(kSwitchShadow, 3);
  GfxSlotsReset();
  EXPECT_EQ(AllSwitches(), (std::vector<int32_t>{0, 0, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0}));

  // Sets 4 at once, but the next reset may change the switch again.
  GfxSlotSetUnlocked(kSwitchShadow, 4);
  EXPECT_EQ(ProgramSwitchGet(kSwitchShadow), 4);
  GfxSlotsReset();
  EXPECT_EQ(ProgramSwitchGet(kSwitchShadow), 0);
}

}  // namespace
}  // namespace title
