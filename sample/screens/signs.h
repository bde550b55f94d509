// The buttons of a controller, which stand in texts like letters.
#pragma once

#include <string>
#include <string_view>

#include "sample/painting.h"

namespace sample {

/// Puts them in place of their names, like {A} and {START}. {OK} and {CANCEL} stand for the buttons given here.
std::string WithSigns(std::string_view text, std::string_view ok = {}, std::string_view cancel = {});
/// For captions and pages that help: behind each button stands the key that does the same. The title puts in the one
/// that is set.
std::string WithSignsAndKeys(std::string_view text, std::string_view ok = {}, std::string_view cancel = {});

/// The page of a font that has them.
Painting PaintSigns(int cellWidth, int cellHeight);

}  // namespace sample
