#include <chrono>
#include <thread>

#include "title/render/gfx.h"

namespace title {

bool InitVideoDevice() { return true; }
void GfxInitBuiltinPrograms() {}
void GfxClearColor(float, float, float, float) {}
void GfxClear(uint32_t) {}
void GfxPresentFrame() { std::this_thread::sleep_for(std::chrono::microseconds(16667)); }  // the display's pace

}  // namespace title
