// The letters of the sample game's texts: a plain face, and one that leans into the wind.
#pragma once

#include "sample/painting.h"

namespace sample {

/// The leaning characters from the space to the tilde, 16 in a row.
Painting PaintCharacters();
constexpr int kCharacterWidth = 28, kCharacterHeight = 64;
/// The same characters, upright and small.
Painting PaintSmallCharacters();
constexpr int kSmallWidth = 22, kSmallHeight = 34;

}  // namespace sample
