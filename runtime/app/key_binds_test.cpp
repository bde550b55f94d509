/*
 * Checks how key names become scancodes, and that a bind follows its setting when the text changes
 * after registration.
 */
#include "runtime/app/key_binds.h"

#include <gtest/gtest.h>

#include "runtime/app/cvar.h"

namespace rex::ui {
namespace {

TEST(KeyBinds, NamesOfKeys) {
  // Covers names that SDL knows, the program's own words, and two texts that name no key.
  const std::pair<const char*, SDL_Scancode> keys[] = {
      {"A", SDL_SCANCODE_A},
      {"0", SDL_SCANCODE_0},
      {"F11", SDL_SCANCODE_F11},
      {"Up", SDL_SCANCODE_UP},
      {"Return", SDL_SCANCODE_RETURN},
      {"Backspace", SDL_SCANCODE_BACKSPACE},
      {"Escape", SDL_SCANCODE_ESCAPE},
      {"PageDown", SDL_SCANCODE_PAGEDOWN},
      {"Control", SDL_SCANCODE_LCTRL},
      {"Plus", SDL_SCANCODE_EQUALS},
      {"LBracket", SDL_SCANCODE_LEFTBRACKET},
      {"", SDL_SCANCODE_UNKNOWN},
      {"Nothing", SDL_SCANCODE_UNKNOWN},
  };
  for (const auto& [name, key] : keys) EXPECT_EQ(KeyFromName(name), key) << name;
}

TEST(KeyBinds, FollowTheirSetting) {
  int calls = 0;
  RegisterBind("bind_test", "F7", "", [&] { ++calls; });
  RunBinds(SDL_SCANCODE_F7);
  EXPECT_EQ(calls, 1);
  cvar::SetFlagByName("bind_test", "F8");
  RunBinds(SDL_SCANCODE_F7);
  EXPECT_EQ(calls, 1);
  RunBinds(SDL_SCANCODE_F8);
  EXPECT_EQ(calls, 2);

  // The empty text gives SDL_SCANCODE_UNKNOWN, the very value passed next, so only the early
  // return in RunBinds keeps the two from matching.
  cvar::SetFlagByName("bind_test", "");
  RunBinds(SDL_SCANCODE_UNKNOWN);
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace rex::ui
