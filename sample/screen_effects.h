// The kinds of screen effects, with the programs and images that draw them.
#pragma once

#include <string>

namespace sample {

void FillScreenEffects();
/// A texture package.
std::string MakeScreenEffectImages();

}  // namespace sample
