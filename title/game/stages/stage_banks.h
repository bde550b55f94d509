// Keeps the banks of one stage in use, from before it is played until the next one takes its place.
#pragma once

namespace title {

/// Starts to load the current stage's.
void StageObjAcquireStageBanks();
/// Whether banks are still being loaded. Follows when the current stage has changed.
bool StageObjPollStageBanks();
void StageObjReleasePendingBanks();
/// Releases the banks unless they belong to the current stage.
void StageObjReleaseOtherBanks();

}  // namespace title
