// A picture of the keys that fly, as they are set at first.
#pragma once

#include "sample/painting.h"

namespace sample {

enum class Key { Up, Left, Down, Right, Brake, Boost, Gun, Missile, Special };
constexpr int kKeyCount = int(Key::Special) + 1;

constexpr int kKeySize = 36;  ///< with the gap to the next one
constexpr int kKeyboardWidth = 256, kKeyboardHeight = 2 * kKeySize;

/// Where its middle is in the picture of them all.
Vector3 PlaceOfKey(Key key);
Painting PaintKeyboard();
Painting PaintLitKey(Key key);

}  // namespace sample
