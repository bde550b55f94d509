// Watches who is signed in on the console, and tells a player of the title who no longer is.
#pragma once

#include <cstdint>

#include "runtime/console/clock.h"
#include "title/engine/core/sys_state.h"

namespace title {

/// What has happened since the last poll.
enum SigninEvent : uint32_t {
  kNoSigninEvent = 0,
  kSigninChanged = 1,
  kSystemUiChanged = 2,
  kStorageChanged = 4,
  kProfileChanged = 8,  ///< the active player's settings
};

void SigninMonitorInit();
/// One frame of the monitor. Returns SigninEvent bits.
uint32_t SigninMonitorPoll(uint32_t now = console::GetTickCount());

bool SigninIsLiveUser(int user);
bool ProfileIsOnlineEnabled(int controller);
bool SigninHasPrivilege(int user, uint32_t privilege);

}  // namespace title
