// Small services between the title and the system.
#pragma once

#include <cstdint>

namespace title {

uint64_t TimeGetCount();  ///< microseconds of a steady clock

/// The display mode that the title starts with.
int32_t SysGetStartCount();

/// Which of the regions' title pictures belongs to the console.
int32_t SysGetRegionClass();

/// From now on the application counts as started.
void SysSetInitFlag();
/// Leaves the title for the console's menu.
void TitleLaunchExit();

}  // namespace title
