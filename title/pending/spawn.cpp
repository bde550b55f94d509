#include "title/spawn/screen_copy.h"

namespace title {

void ScreenCopyDraw(const ScreenCopyDrawRecord&) {}

}  // namespace title
