// Watches who is signed in on the console, and tells a player of the title who no longer is.
#pragma once

#include <cstdint>

#include "runtime/console/clock.h"

namespace title {

/// One bit for each controller, 0 to 3.
using UserMask = uint32_t;

struct SigninState {
  UserMask signedIn;     ///< at the last look
  UserMask live;         ///< signed in to LIVE
  UserMask watched;      ///< players whose sign-out matters
  UserMask signedOut;    ///< watched players who have signed out
  UserMask prompted;     ///< those who were told so
  bool systemUiActive;   ///< the console's own interface is on the screen
  bool signinRequested;  ///< asks the monitor to show the console's sign-in interface
};
extern SigninState signinState;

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
bool SigninHasPrivilege(int user, uint32_t privilege);

}  // namespace title
