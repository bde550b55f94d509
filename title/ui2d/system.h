// Small services between the title and the system.
#pragma once

namespace title {

/// From now on the application counts as started.
void SysSetInitFlag();
/// Leaves the title for the console's menu.
void TitleLaunchExit();

}  // namespace title
