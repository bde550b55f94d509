/*
 * Gives both screens one shared object, built on first use, whose running step returns true at
 * once.
 */
#include "title/screens/config_screens.h"

namespace title {
namespace {

class Nothing : public Screen {
  bool StepRunning() override { return true; }
};

}  // namespace

Screen& PadConfigScreen() {
  static Nothing screen;
  return screen;
}
Screen& SaveDataScreen() { return PadConfigScreen(); }

}  // namespace title
