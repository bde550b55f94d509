// Small services between the title and the system.
#pragma once

#include <cstdint>

namespace title {

uint64_t TimeGetCount();  ///< microseconds of a steady clock

/// The console's region, for the title picture. 0: Japan, 1: North America, 2: elsewhere.
int32_t SysGetRegionClass();
/// 0 for the language that the title was written in, 1 for all others.
int32_t SysGetLanguageClass();
/// Whether B confirms and A cancels.
bool SysGetButtonSwap();
/// The display mode that the title starts with.
int32_t SysGetStartCount();

/// From now on the application counts as started.
void SysSetInitFlag();
bool SysGetInitFlag();

}  // namespace title
