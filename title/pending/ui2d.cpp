/*
 * Provides a real clock; the rest are fixed answers. Strings are null, both polls stay false, and
 * text has no height and leaves no mark.
 */
#include <chrono>

#include "title/ui2d/indicator.h"
#include "title/ui2d/strings.h"
#include "title/ui2d/system.h"
#include "title/ui2d/text.h"

namespace title {

void StrTableLoadStart() {}
bool StrTableLoadPoll() { return false; }
const char* StrGetById(int32_t) { return nullptr; }

// Microseconds of the steady clock, which doesn't jump when the system time is set. Its epoch is
// arbitrary, so only differences between two calls mean something: 16,667 is about one frame at 60
// a second.
uint64_t TimeGetCount() {
  return std::chrono::floor<std::chrono::microseconds>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
void SysSetInitFlag() {}
void TitleLaunchExit() {}

int32_t SysGetRegionClass() { return 0; }
int32_t SysGetStartCount() { return 12; }

void TextInit() {}
void TextCodeMapLoad() {}
bool TextCodeMapPoll() { return false; }
void TextSelectFont(int) {}
void TextSetPosition(float, float) {}
void TextPushColor(uint32_t) {}
void TextPopColor() {}
void TextSetColor(uint32_t) {}
void TextSetNextLayer(float) {}
void TextSetPositionFromRect(int32_t, int32_t, int32_t, int32_t) {}
float TextGetHeight(const char*, float) { return 0; }
void TextPrintf(const char*, ...) {}

void IndicatorInit(Indicator&) {}
void IndicatorSetOn(Indicator&, bool) {}
void IndicatorUpdate(Indicator&) {}
void IndicatorDraw(const Indicator&) {}

}  // namespace title
