#include "src/settings.h"

namespace shell {

const rex::cvar::Setting<bool> defaultsApplied{"recomp_defaults_applied", "Recomp",
                                               "First-launch defaults have been applied", false};
const rex::cvar::Setting<int32_t> defaultsVersion{"recomp_defaults_version", "Recomp", "Last applied defaults version",
                                                  0};

const std::array<KeyBind, 18> kKeyBinds{{
    {"keybind_lstick_up", "Fly up (stick)", "Up"},
    {"keybind_lstick_down", "Fly down (stick)", "Down"},
    {"keybind_lstick_left", "Fly left (stick)", "Left"},
    {"keybind_lstick_right", "Fly right (stick)", "Right"},
    {"keybind_a", "Machine gun (A)", "Z"},
    {"keybind_b", "Missiles (B)", "X"},
    {"keybind_left_shoulder", "Flarion mode (LB)", "C"},
    {"keybind_right_shoulder", "Flarion mode (RB)", "V"},
    {"keybind_left_trigger", "Brake (LT)", "A"},
    {"keybind_right_trigger", "Accelerate (RT)", "S"},
    {"keybind_x", "X button", "Q"},
    {"keybind_y", "Y button", "W"},
    {"keybind_dpad_up", "D-pad up", "Up"},
    {"keybind_dpad_down", "D-pad down", "Down"},
    {"keybind_dpad_left", "D-pad left", "Left"},
    {"keybind_dpad_right", "D-pad right", "Right"},
    {"keybind_start", "Start / pause", "Return"},
    {"keybind_back", "Back", "Backspace"},
}};

void ApplyDefaultKeyBinds() {
  for (const KeyBind& bind : kKeyBinds) rex::cvar::SetFlagByName(bind.setting, bind.defaultKey);
  for (const char* unused : {"keybind_lstick_press", "keybind_rstick_press", "keybind_guide"}) {
    rex::cvar::SetFlagByName(unused, "");
  }
}

}  // namespace shell
