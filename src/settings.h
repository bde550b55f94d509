// The program's own settings and its keys for playing on the keyboard.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/app/cvar.h"

namespace shell {

extern const rex::cvar::Setting<bool> defaultsApplied;
extern const rex::cvar::Setting<int32_t> defaultsVersion;

struct KeyBind {
  const char* setting;
  const char* label;
};

extern const std::array<KeyBind, 18> kKeyBinds;

/// Those that the input system gives its buttons. Doesn't save them.
void ApplyDefaultKeyBinds();

}  // namespace shell
