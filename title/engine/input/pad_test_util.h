// For tests of the players' input: one controller, on pad 0.
#pragma once

#include "runtime/console/controller_test_util.h"
#include "title/engine/input/pad.h"
#include "title/engine/input/pad_tables.h"

namespace title {

class PadTest : public testing::Test {
 protected:
  PadTest() {
    padLayouts[0] = {{{kButtonA, kPadButtonGun}, {kButtonB, kPadButtonMissile}}};
    PadClear();
    Poll();
  }
  ~PadTest() { PadClear(); }

  void Poll() {
    console::HandleEvents(system_);
    PadPoll();
  }
  /// Leaves the buttons as they are.
  static void Configure(ControlSettings settings) {
    std::ranges::copy(PadGetConfigRow(0), settings.buttons);
    PadSlotConfigure(0, settings);
  }

  console::InputSystem system_;
  console::VirtualController controller_;
};

}  // namespace title
