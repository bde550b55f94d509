// Keeps the banks of one stage in use, from before it is played until the next one takes its place.
#pragma once

namespace title {

/// Starts to load those of the current stage.
void StageObjAcquireStageBanks();
/// Whether they are still being loaded. Follows when the current stage has changed.
bool StageObjPollStageBanks();
void StageObjReleasePendingBanks();
/// The same, unless they are those of the current stage.
void StageObjReleaseOtherBanks();

}  // namespace title
