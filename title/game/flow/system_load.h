// Loads the data that the title keeps from its start to its end.
#pragma once

namespace title {

/// Task 2, which ends when everything is loaded.
void SysLoadTaskCreate();
void SysSharedDataRelease();

}  // namespace title
