// The console's users: one is signed in on the first controller, without the online service, and has the host user's
// name.
#pragma once

#include <cstdint>
#include <string>

#include "runtime/console/error.h"

namespace console {

enum class SigninState : uint32_t { None, Local, Live };

SigninState XamUserGetSigninState(uint32_t user);

struct SigninInfo {
  uint32_t flags = 0;  ///< bit 0: enabled for the online service; bit 1: a guest
  SigninState state = SigninState::None;
  std::string name;
};

/// kErrorNoSuchUser when nobody is signed in there, or not in the way that is asked for.
uint32_t XamUserGetSigninInfo(uint32_t user, bool onlineOnly, SigninInfo* info);

/// Every privilege belongs to the online service, so a user signed in locally has none. kErrorNotLoggedOn when nobody
/// is signed in.
uint32_t XamUserCheckPrivilege(uint32_t user, uint32_t privilege, bool* granted);

}  // namespace console
