// The title's name, before and after a jet has flown through it.
#pragma once

#include "sample/painting.h"

namespace sample {

Painting PaintLogo();
Painting PaintCutLogo();
/// Another word in letters of the same kind, at a part of their full size.
Painting PaintWord(std::string_view word, float size = 1);
float WordWidth(std::string_view word);
float WordHeight();
/// Plain letters with a dark rim, from its light at the top to that at the bottom.
Painting PaintSign(const std::string& text, float scale, const Light& top, const Light& bottom);
/// A band of light for the letters.
Painting PaintGleam();

}  // namespace sample
