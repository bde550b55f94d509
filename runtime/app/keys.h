// Keys as the settings name them.
#pragma once

#include <SDL_scancode.h>

#include <string_view>

namespace rex::ui {

/// "Z", "Up", "F11", "PageUp": SDL's name of the scancode, or one word where that has several ("Shift", "Control",
/// "Alt", "LBracket"). SDL_SCANCODE_UNKNOWN for the empty text and what names no key.
SDL_Scancode KeyFromName(std::string_view name);

}  // namespace rex::ui
