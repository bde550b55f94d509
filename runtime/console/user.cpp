/*
 * Keeps the sign-in state and two context values of each user in static atomics, so that these
 * functions need no lock of their own. The queries read that state and turn it into error codes.
 * SetSigninState is the one function that changes it, and it then broadcasts which users are
 * signed in. XamShowSigninUI shows nothing: between its two notifications it signs in whoever is
 * missing.
 */
#include "runtime/console/user.h"

#include <atomic>

#include "runtime/app/cvar.h"
#include "runtime/console/notify.h"
#include "runtime/guest/release.h"

namespace console {
namespace {

constexpr uint64_t kLocalXuid = 0xE000000000000001;

// Only the first element is given a value; the others start at zero, which is NotSignedIn.
std::atomic<SigninState> users[kMaxUsers] = {SigninState::SignedInLocally};

std::atomic<uint32_t> contexts[kMaxUsers][2];

const rex::cvar::Setting<bool> ownLanguage{"original_language", "Game",
                                           "Texts in the language that the game was written in. Next launch.", false};

}  // namespace

SigninState XamUserGetSigninState(uint32_t user) {
  return user < kMaxUsers ? users[user].load() : SigninState::NotSignedIn;
}

uint32_t XamUserGetSigninInfo(uint32_t user, bool onlineOnly, SigninInfo* info) {
  const SigninState state = XamUserGetSigninState(user);
  if (state == SigninState::NotSignedIn) return kErrorNoSuchUser;
  if (onlineOnly && state != SigninState::SignedInToLive) return kErrorNotLoggedOn;
  *info = {kLocalXuid, state == SigninState::SignedInToLive, state};
  return kSuccess;
}

uint32_t XamUserCheckPrivilege(uint32_t user, uint32_t, bool* granted) {
  *granted = false;
  return XamUserGetSigninState(user) == SigninState::SignedInToLive ? kSuccess : kErrorNotLoggedOn;
}

bool XamUserAreUsersFriends(uint32_t, uint64_t) { return false; }

uint32_t XamShowSigninUI(uint32_t) {
  XNotifyBroadcast(kNotifySystemUi, true);
  for (uint32_t user = 0; user < kMaxUsers; ++user) {
    if (users[user] == SigninState::NotSignedIn) SetSigninState(user, SigninState::SignedInLocally);
  }
  XNotifyBroadcast(kNotifySystemUi, false);
  return kSuccess;
}

uint32_t XamUserReadProfileSettings(uint32_t user, ProfileSettings* settings, Overlapped* overlapped) {
  if (XamUserGetSigninState(user) == SigninState::NotSignedIn) return kErrorNoSuchUser;
  BeginOverlapped(overlapped);
  *settings = {};
  CompleteOverlapped(overlapped, kSuccess);
  return kErrorIoPending;
}

void XamUserSetContext(uint32_t user, UserContext context, uint32_t value) {
  // The comparison gives index 1 for kContextPresence and 0 for any other context. A user out of
  // range is ignored, and reads back as 0.
  if (user < kMaxUsers) contexts[user][context == kContextPresence] = value;
}
uint32_t XamUserGetContext(uint32_t user, UserContext context) {
  return user < kMaxUsers ? contexts[user][context == kContextPresence].load() : 0;
}

uint32_t XGetGameRegion() { return guest::kRelease == guest::Release::World ? kRegionNorthAmerica : kRegionJapan; }
uint32_t XGetLanguage() {
  // Read once, at the first call, so the answer can't change while the title runs.
  static const Language atLaunch = ownLanguage ? kLanguageJapanese : kLanguageEnglish;
  return atLaunch;
}

void SetSigninState(uint32_t user, SigninState state) {
  users[user] = state;
  uint32_t signedIn = 0;
  for (uint32_t i = 0; i < kMaxUsers; ++i) {
    // Bit i stands for user i: with users 0 and 2 signed in, the title is told 5.
    if (users[i] != SigninState::NotSignedIn) signedIn |= 1u << i;
  }
  XNotifyBroadcast(kNotifySigninChanged, signedIn);
}

}  // namespace console
