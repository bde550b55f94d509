/*
 * Makes a gamepad out of held keys. GamepadFromKeys adds up the effects of the bound keys, and
 * FollowKeys then moves the left stick from its last place towards that result, a step for each
 * call, so that a key acts like a stick that takes time.
 */
#include "runtime/console/input_keyboard.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "runtime/app/cvar.h"
#include "runtime/app/key_binds.h"

namespace console {
namespace {

constexpr int16_t kFullStick = 32767;
constexpr uint8_t kFullTrigger = 255;

struct KeyBinding {
  KeyBinding(const char* name, const char* what, const char* key, InputGamepad effect)
      : key(name, "Input", std::string("Key for ") + what, key), effect(effect) {}

  const rex::cvar::Setting<std::string> key;
  const InputGamepad effect;
};

// A key may appear twice: by default the arrows move the left stick and press the D-pad together.
const KeyBinding bindings[] = {
    {"keybind_lstick_up", "the left stick, up", "Up", {.leftY = kFullStick}},
    {"keybind_lstick_down", "the left stick, down", "Down", {.leftY = -kFullStick}},
    {"keybind_lstick_left", "the left stick, left", "Left", {.leftX = -kFullStick}},
    {"keybind_lstick_right", "the left stick, right", "Right", {.leftX = kFullStick}},
    {"keybind_lstick_press", "a press of the left stick", "", {.buttons = kButtonLeftStick}},
    {"keybind_rstick_press", "a press of the right stick", "", {.buttons = kButtonRightStick}},
    {"keybind_a", "A", "Z", {.buttons = kButtonA}},
    {"keybind_b", "B", "X", {.buttons = kButtonB}},
    {"keybind_x", "X", "Q", {.buttons = kButtonX}},
    {"keybind_y", "Y", "W", {.buttons = kButtonY}},
    {"keybind_left_shoulder", "the left shoulder", "C", {.buttons = kButtonLeftShoulder}},
    {"keybind_right_shoulder", "the right shoulder", "V", {.buttons = kButtonRightShoulder}},
    {"keybind_left_trigger", "the left trigger", "A", {.leftTrigger = kFullTrigger}},
    {"keybind_right_trigger", "the right trigger", "S", {.rightTrigger = kFullTrigger}},
    {"keybind_dpad_up", "the D-pad, up", "Up", {.buttons = kButtonDpadUp}},
    {"keybind_dpad_down", "the D-pad, down", "Down", {.buttons = kButtonDpadDown}},
    {"keybind_dpad_left", "the D-pad, left", "Left", {.buttons = kButtonDpadLeft}},
    {"keybind_dpad_right", "the D-pad, right", "Right", {.buttons = kButtonDpadRight}},
    {"keybind_start", "Start", "Return", {.buttons = kButtonStart}},
    {"keybind_back", "Back", "Backspace", {.buttons = kButtonBack}},
    {"keybind_guide", "Guide", "", {.buttons = kButtonGuide}},
};

/// Where a stick is a direction for menus, and where it isn't any more.
constexpr int kOut = 19000, kIn = 12000;
constexpr int kOutStep = 1400, kInStep = 4000;  ///< sixty times a second

// From rest to full takes eleven calls: 19000 at once, then 1400 more each time up to 32767.
// Released from there, it goes to 12000, 8000, 4000 and 0. A turn to the other side starts at
// 19000 there at once. The negative side is the positive one mirrored.
int16_t Follow(int last, int wanted) {
  if (wanted < 0) return static_cast<int16_t>(-Follow(-last, -wanted));
  if (wanted > 0) return static_cast<int16_t>(std::min(std::max(last + kOutStep, kOut), wanted));
  const int left = std::clamp(std::abs(last) - kInStep, 0, kIn);
  return static_cast<int16_t>(last < 0 ? -left : left);
}

}  // namespace

InputGamepad GamepadFromKeys(const std::set<SDL_Scancode>& held) {
  InputGamepad pad;
  for (const KeyBinding& binding : bindings) {
    // Looked up at each call, so a changed setting counts from the next one.
    const SDL_Scancode key = rex::ui::KeyFromName(binding.key);
    if (key == SDL_SCANCODE_UNKNOWN || !held.contains(key)) continue;
    const InputGamepad& effect = binding.effect;
    pad.buttons |= effect.buttons;
    pad.leftTrigger |= effect.leftTrigger;
    pad.rightTrigger |= effect.rightTrigger;
    // Each direction has one entry in the table, so the sums stay within 32767 either way; a
    // second entry could overflow them.
    pad.leftX += effect.leftX;  // opposite keys cancel out
    pad.leftY += effect.leftY;
  }
  return pad;
}

// The last gamepad has to be the previous result of this function. Buttons and triggers pass
// through at once.
InputGamepad FollowKeys(const InputGamepad& last, InputGamepad keys) {
  keys.leftX = Follow(last.leftX, keys.leftX);
  keys.leftY = Follow(last.leftY, keys.leftY);
  return keys;
}

}  // namespace console
