// The kinds of screen effects, with the programs that draw them.
#pragma once

namespace sample {

void FillScreenEffects();

}  // namespace sample
