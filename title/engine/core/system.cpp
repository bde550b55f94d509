/*
 * Answers questions about clock, region, language and settings straight from the console and from
 * `sysState`, whose started flag it also sets.
 */
#include "title/engine/core/system.h"

#include "runtime/console/clock.h"
#include "runtime/console/user.h"
#include "title/engine/core/sys_state.h"

namespace title {

// The frequency must be at least 1'000'000, or the divisor becomes 0; 50'000'000 would give 50
// ticks per microsecond.
uint64_t TimeGetCount() { return console::QueryPerformanceCounter() / (console::kPerformanceFrequency / 1'000'000); }

int32_t SysGetRegionClass() {
  const uint32_t region = console::XGetGameRegion();
  return region == console::kRegionJapan ? 0 : region == console::kRegionNorthAmerica ? 1 : 2;
}
int32_t SysGetLanguageClass() { return console::XGetLanguage() != console::kLanguageJapanese; }
bool SysGetButtonSwap() { return sysState.hasSwappedButtons; }
int32_t SysGetStartCount() { return sysState.startCount; }

void SysSetInitFlag() { sysState.isStarted = true; }
bool SysGetInitFlag() { return sysState.isStarted; }

}  // namespace title
