/*
 * Sends requests of several priorities to one controller and checks the strength that remains.
 */
#include "title/player/controllers.h"

#include <gtest/gtest.h>

#include <cmath>

namespace title {
namespace {

TEST(Controllers, VibrateForTheMostImportantRequest) {
  struct Case {
    float strength;
    int32_t priority;
    float result;
  };
  // The cases build on each other: 0.1 at priority 1 leaves 0.7, because the case before it set
  // level 3.
  for (const auto& [strength, priority, result] :
       {Case{0.5f, 1, 0.5f}, Case{0.7f, 3, 0.7f}, Case{0.1f, 1, 0.7f}, Case{2, 3, 1}, Case{-1, 3, 0},
        Case{0.4f, 3, 0.4f}, Case{NAN, 3, 0}}) {
    PadVibrationSet(2, strength, 10, priority);
    EXPECT_EQ(controllers[2].rumbleStrength, result) << strength;
  }
  // Numbers just outside the array have to be ignored.
  PadVibrationSet(4, 1, 10, 9);
  PadVibrationSet(-1, 1, 10, 9);
}

}  // namespace
}  // namespace title
