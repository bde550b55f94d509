// The letterform of the sample game: heavy, angular, and leaning into the wind.
#pragma once

#include <string_view>

#include "sample/painting.h"

namespace sample {

constexpr float kLetterHeight = 100;

/// How far inside the text's outline a point lies, below 0 outside. The text's top left corner is at 0, 0. Some capital
/// letters are missing.
float DepthInText(std::string_view text, float x, float y);
float TextWidth(std::string_view text);

}  // namespace sample
