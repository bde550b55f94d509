// Leads through a game, from one step to the next.
#pragma once

namespace title {

/// Starts a game: task 37, which ends with it.
void FlowTaskCreate();
bool FlowTaskIsAlive();

}  // namespace title
