// The letterform of the sample game: heavy, angular, and leaning into the wind.
#pragma once

#include <string_view>

#include "sample/painting.h"

namespace sample {

constexpr float kLetterHeight = 100;

/// How far inside the text's outline a point lies, below 0 outside. The text's top left corner is at 0, 0.
float DepthInText(std::string_view text, float x, float y);
float TextWidth(std::string_view text);
bool HasLetter(char character);
constexpr char kSharpS = 1;    ///< for German
constexpr char kDotlessI = 2;  ///< for accents

/// A picture of a text with some room around it, in units of the letters: `paint(depth, height)` gives the pixel so far
/// inside the text, and so far below its upper edge.
template <class Paint>
Painting PaintLetters(std::string_view text, float scale, float margin, const Paint& paint) {
  return {int((TextWidth(text) + 2 * margin) * scale), int((kLetterHeight + 2 * margin) * scale),
          [&](float x, float y) -> Painting::Pixel {
            const float height = y / scale - margin;
            return paint(DepthInText(text, x / scale - margin, height), height);
          }};
}

}  // namespace sample
