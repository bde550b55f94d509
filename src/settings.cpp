#include "src/settings.h"

namespace shell {

const rex::cvar::Setting<bool> defaultsApplied{"recomp_defaults_applied", "Recomp",
                                               "First-launch defaults have been applied", false};
const rex::cvar::Setting<int32_t> defaultsVersion{"recomp_defaults_version", "Recomp", "Last applied defaults version",
                                                  0};

const std::array<KeyBind, 18> kKeyBinds{{
    {"keybind_lstick_up", "Fly up (stick)"},
    {"keybind_lstick_down", "Fly down (stick)"},
    {"keybind_lstick_left", "Fly left (stick)"},
    {"keybind_lstick_right", "Fly right (stick)"},
    {"keybind_a", "Machine gun (A)"},
    {"keybind_b", "Missiles (B)"},
    {"keybind_left_shoulder", "Flarion mode (LB)"},
    {"keybind_right_shoulder", "Flarion mode (RB)"},
    {"keybind_left_trigger", "Brake (LT)"},
    {"keybind_right_trigger", "Accelerate (RT)"},
    {"keybind_x", "X button"},
    {"keybind_y", "Y button"},
    {"keybind_dpad_up", "D-pad up"},
    {"keybind_dpad_down", "D-pad down"},
    {"keybind_dpad_left", "D-pad left"},
    {"keybind_dpad_right", "D-pad right"},
    {"keybind_start", "Start / pause"},
    {"keybind_back", "Back"},
}};

void ApplyDefaultKeyBinds() {
  for (const rex::cvar::FlagEntry& flag : rex::cvar::ListFlags()) {
    if (flag.name.starts_with("keybind_")) rex::cvar::SetFlagByName(flag.name, flag.default_text);
  }
}

}  // namespace shell
