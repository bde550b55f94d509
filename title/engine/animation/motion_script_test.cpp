/*
 * Checks when the settings and events of a motion's script take effect. The fixture writes two
 * scripts, one with events and one without, and a table that leads to them at the address where
 * MotionScript looks them up. Each test then calls Start() and RunEvents() with frames of its
 * choice.
 */
#include "title/engine/animation/motion_script.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "title/engine/math/angle.h"

namespace title {
namespace {

constexpr int kMotion = 4, kSilentMotion = 6;

class MotionScriptTest : public testing::Test {
 protected:
  MotionScriptTest() {
    const int32_t kScript[] = {kMotionState, 0x101, kMotionFactor, 250, kMotionValue, 7, kMotionAngle, 90,
                               kMotionEndFrame, 30, kMotionEvents,
                               // Events: type, frame, argument.
                               kEventStateOn, 0, kEventArgument, 5, 11, kEventArgument, 5, 12, kEventBitsOn, 8, 0x6,
                               kEventStateOff, 10, kEventBitsOff, 10, 0x2, 12, 20, 99, 25, 0, 26};
    // The event after the end mark must not happen.
    const int32_t kSilentScript[] = {kMotionValue, 3, kMotionHasNoEvents, kEventStateOn, 0};
    std::ranges::copy(kScript, script_.begin());
    std::ranges::copy(kSilentScript, silentScript_.begin());
    table_[0] = {kMotion, script_.begin()};
    table_[1] = {kSilentMotion, silentScript_.begin()};
    table_[2] = {-1};
  }

  // Has to keep the layout of the table's entries in motion_script.cpp.
  struct Entry {
    s32 motion;
    Ptr<const void> script;
  };
  Static<s32[40]> script_, silentScript_;
  Static<Entry[3]> table_{0x825371F0};
};

TEST_F(MotionScriptTest, EventsHappenWhenTheirFramesAreReached) {
  MotionScript script;
  // The first round leaves bits at 4, which the second Start() has to clear.
  for (int round = 0; round < 2; ++round) {
    script.Start(kMotion);
    EXPECT_EQ(script.state, 0x101u);
    EXPECT_EQ(script.factor, 2.5f);
    EXPECT_EQ(script.value, 7);
    EXPECT_NEAR(script.angle, 1.5708f, 1e-4f);
    EXPECT_EQ(script.endFrame, 30.f);

    // Frame 9 takes three events: both arguments at 5, where 12 replaces 11, and the bits at 8, so
    // events is 1 << 8 | 1 << 9 = 0x300. At 10 the state loses 0x20, and bits go from 6 to 4. Type
    // 99 ends the script, so the event at 26 never happens.
    const struct {
      float frame;
      uint32_t events, state, bits;
      int32_t argument;
    } kSteps[] = {{0, 0x10, 0x121, 0, -1},   {4.9f, 0, 0x121, 0, -1},    {9, 0x300, 0x121, 6, 12},
                  {10, 0x420, 0x101, 4, -1}, {24, 0x1000, 0x101, 4, -1}, {40, 0, 0x101, 4, -1}};
    for (const auto& [frame, events, state, bits, argument] : kSteps) {
      script.RunEvents(frame);
      EXPECT_EQ(script.events, events) << frame;
      EXPECT_EQ(script.state, state) << frame;
      EXPECT_EQ(script.bits, bits) << frame;
      EXPECT_EQ(script.argument, argument) << frame;
    }
  }
}

TEST_F(MotionScriptTest, MayHaveNoEvents) {
  MotionScript script;
  script.Start(kMotion);
  script.RunEvents(9);
  // 5 isn't in the table, so it has no settings either and value stays -1.
  for (const int motion : {kSilentMotion, 5}) {
    script.Start(motion);
    script.RunEvents(100);
    EXPECT_EQ(script.events, 0u);
    EXPECT_EQ(script.state, 0u);
    EXPECT_EQ(script.value, motion == kSilentMotion ? 3 : -1);
    EXPECT_FALSE(script.endFrame);
    EXPECT_EQ(script.argument, 12) << "that of the last event";
  }
}

}  // namespace
}  // namespace title
