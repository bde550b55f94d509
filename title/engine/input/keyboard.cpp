/*
 * Keeps the keys held now and those that went down since the last update; a key held over several
 * updates counts as pressed only in the first.
 */
#include "title/engine/input/keyboard.h"

#include <bitset>
#include <cstdint>
#include <utility>

#include "runtime/console/input.h"

namespace title {
namespace {

std::bitset<128> heldKeys, pressedKeys;

}  // namespace

void KeyboardReset() { heldKeys = pressedKeys = {}; }

void KeyboardUpdate() {
  const auto keysBefore = std::exchange(heldKeys, console::InputGetKeys());
  pressedKeys = heldKeys & ~keysBefore;
}

// The key has to be below 128, the size of the sets.
bool KeyWasPressed(char key) { return pressedKeys[static_cast<uint8_t>(key)]; }

}  // namespace title
