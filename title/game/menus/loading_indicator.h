// Shows that something is being loaded, until it is killed.
#pragma once

namespace title {

void LdicCreateTask();
void LdicKillTask();

}  // namespace title
