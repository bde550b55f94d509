// The letters of the sample game's texts: those of its signs, heavy ones and lighter ones.
#pragma once

#include "sample/painting.h"

namespace sample {

/// The heavy characters from the space to the tilde, 16 in a row.
Painting PaintCharacters();
constexpr int kCharacterWidth = 28, kCharacterHeight = 64;
/// The same characters, small.
Painting PaintSmallCharacters();
constexpr int kSmallWidth = 22, kSmallHeight = 34;

}  // namespace sample
