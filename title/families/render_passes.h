// The passes that draw a frame.
#pragma once

namespace title {

void BrmvSetFlag(int pass, bool on);

}  // namespace title
