#include "runtime/app/window.h"

#include <SDL_events.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "runtime/app/imgui_drawer.h"

namespace rex::ui {
namespace {

/// On a slow machine the aircraft would go on turning long after the key was let go.
TEST(Window, AHeldKeyEndsInTimeHoweverOftenItRepeats) {
  setenv("SDL_VIDEODRIVER", "offscreen", true);
  ImGuiDrawer drawer;
  Window window("Test", 320, 180, false, drawer);
  const auto push = [](uint32_t type, bool repeat) {
    SDL_Event event{.key = {.type = type, .repeat = repeat}};
    event.key.keysym.scancode = SDL_SCANCODE_LEFT;
    SDL_PushEvent(&event);
  };
  push(SDL_KEYDOWN, false);
  for (int i = 0; i < 30; ++i) push(SDL_KEYDOWN, true);
  push(SDL_KEYUP, false);

  int turns = 0;
  for (bool isHeld = true; isHeld; ++turns) {
    window.HandleEvents([&](const SDL_Event& event) { isHeld = isHeld && event.type != SDL_KEYUP; });
  }
  EXPECT_EQ(turns, 2);
}

}  // namespace
}  // namespace rex::ui
