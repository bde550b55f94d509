#include "title/spawn/screen_copy.h"

namespace title {

void ScreenCopyDraw(ScreenCopyDrawRecord*) {}

}  // namespace title
