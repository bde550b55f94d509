// For when the title's data can't be read.
#pragma once

namespace title {

/// Tells the active player, and ends the title then. Doesn't wait for him.
void SysUiDirtyDiscAsync();
/// The same for files that the title can do without: it goes on.
void SysUiDamagedFiles();

}  // namespace title
