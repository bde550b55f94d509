#include "title/engine/core/system.h"

#include "runtime/console/clock.h"
#include "title/engine/core/sys_state.h"

namespace title {

uint64_t TimeGetCount() { return console::QueryPerformanceCounter() / (console::kPerformanceFrequency / 1'000'000); }

int32_t SysGetRegionClass() { return sysState.regionClass; }
int32_t SysGetLanguageClass() { return sysState.languageClass; }
bool SysGetButtonSwap() { return sysState.hasSwappedButtons; }
int32_t SysGetStartCount() { return sysState.startCount; }

void SysSetInitFlag() { sysState.isStarted = true; }
bool SysGetInitFlag() { return sysState.isStarted; }

}  // namespace title
