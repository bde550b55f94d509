// The users of the console. There is one, signed in locally on the first controller; no one is signed in to LIVE.
#pragma once

#include <cstdint>

#include "runtime/console/error.h"

namespace console {

inline constexpr uint32_t kMaxUsers = 4;

enum class SigninState : uint32_t { NotSignedIn, SignedInLocally, SignedInToLive };

SigninState XamUserGetSigninState(uint32_t user);

struct SigninInfo {
  uint64_t xuid;
  uint32_t flags;  ///< 1: may use LIVE, 2: guest
  SigninState state;
};

/// `onlineOnly` asks for the user's identity on LIVE. Returns the error.
uint32_t XamUserGetSigninInfo(uint32_t user, bool onlineOnly, SigninInfo* info);
/// What a user may do on LIVE. Returns the error.
uint32_t XamUserCheckPrivilege(uint32_t user, uint32_t privilege, bool* granted);
/// Returns the error: there is nobody else to sign in.
uint32_t XamShowSigninUI(uint32_t panes);

/// For the system services: signs a user in or out, and tells the title.
void SetSigninState(uint32_t user, SigninState state);

}  // namespace console
