// Keys as the settings name them, and callbacks that a key press runs.
#pragma once

#include <SDL_scancode.h>

#include <functional>
#include <string>

namespace rex::ui {

/// "Z", "Up", "F11", "PageUp": SDL's name of the scancode, or one word where that has several or is a sign ("Shift",
/// "Control", "Alt", "Minus", "Plus", "LBracket", "RBracket"). A letter is where the user's keyboard has it.
/// SDL_SCANCODE_UNKNOWN for what names no key.
SDL_Scancode KeyFromName(const std::string& name);

/// Calls back on the UI thread when the key is pressed. The key is a setting with the bind's name, which it replaces.
void RegisterBind(const std::string& name, const std::string& defaultKey, const std::string& description,
                  std::function<void()> callback);

/// Runs the callbacks of the key that was pressed.
void RunBinds(SDL_Scancode key);

}  // namespace rex::ui
