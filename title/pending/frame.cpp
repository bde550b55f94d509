/*
 * Derives a blank count from the steady clock, in sixtieths of a second, and waits by polling it.
 */
#include "title/render/frame.h"

#include <chrono>
#include <thread>

namespace title {
namespace {

using Blanks = std::chrono::duration<uint32_t, std::ratio<1, 60>>;

// Rounds down: 0.04 seconds is 2.4 sixtieths and counts as 2.
Blanks Now() { return std::chrono::floor<Blanks>(std::chrono::steady_clock::now().time_since_epoch()); }

}  // namespace

uint32_t GfxGetVblankCount() { return Now().count(); }
// Waits only while the count is still the given one, so an older count returns at once.
void GfxWaitForVblank(uint32_t count) {
  while (GfxGetVblankCount() == count) std::this_thread::sleep_for(std::chrono::microseconds(100));
}

}  // namespace title
