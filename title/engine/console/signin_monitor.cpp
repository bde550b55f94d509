/*
 * Follows who is signed in on the console and keeps the shared signinState up to date.
 * SigninMonitorInit has to come first, since it makes the listener and does the first scan. A poll
 * then takes at most one notification from the queue, ends a grace period that has run out, and
 * opens the signed-out message or the sign-in interface if nothing is in the way. Sign-outs are
 * recorded only for watched users, and the message goes to those not yet prompted.
 */
#include "title/engine/console/signin_monitor.h"

#include "runtime/console/notify.h"
#include "runtime/console/user.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/port_listener.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"

namespace title {

namespace {

constexpr int kUsers = console::kMaxUsers;
constexpr uint32_t kGracePeriod = 1000;  // ms

console::Handle listener;
bool messageActive;

// When nobody is signed in any more, the title waits a moment for somebody to sign in again.
bool signoutPending;
uint32_t signoutTime;
UserMask previouslySignedIn;

/// False when it has just found everybody signed out.
bool Scan(uint32_t now) {
  // While a sign-out is pending, signedIn is already 0, so the comparison needs the set from
  // before. If watched user 1 was the last to leave and user 0 arrives in time, before is 2 and
  // signedIn is 1, which marks user 1 as signed out.
  const UserMask before = signoutPending ? previouslySignedIn : signinState.signedIn;
  signinState.signedIn = signinState.live = 0;
  for (int user = 0; user < kUsers; ++user) {
    const console::SigninState state = console::XamUserGetSigninState(user);
    if (state != console::SigninState::NotSignedIn) signinState.signedIn |= 1u << user;
    if (state == console::SigninState::SignedInToLive) signinState.live |= 1u << user;
  }

  if (signinState.signedIn) {
    signoutPending = false;
    const UserMask cameBack = signinState.signedIn & ~before & signinState.watched & signinState.signedOut;
    signinState.prompted &= ~cameBack;
    signinState.signedOut |= before & ~signinState.signedIn & signinState.watched;
    return true;
  }
  if (signoutPending) return true;
  signoutPending = true;
  signoutTime = now;
  previouslySignedIn = before;
  return false;
}

uint32_t ReadNotification(uint32_t now) {
  uint32_t id, parameter;
  if (!console::XNotifyGetNext(listener, &id, &parameter)) return 0;
  switch (id) {
    case console::kNotifySystemUi:
      signinState.systemUiActive = parameter;
      return kSystemUiChanged;
    case console::kNotifySigninChanged:
      return Scan(now) ? kSigninChanged : kNoSigninEvent;
    case console::kNotifyStorageChanged:
      return kStorageChanged;
    case console::kNotifyProfileChanged: {
      const int active = PadGetActiveIndex();
      // The parameter is a mask: with user 1 active only 2 matches. The index is tested first, as
      // a shift by a negative number is undefined.
      return active >= 0 && parameter == 1u << active ? kProfileChanged : kNoSigninEvent;
    }
  }
  return 0;
}

uint32_t EndGracePeriod(uint32_t now) {
  // Unsigned subtraction stays right when the clock wraps: from 0xFFFFFF00 to 0x2E8 it gives 1000.
  if (!signoutPending || now - signoutTime < kGracePeriod) return 0;
  signoutPending = false;
  signinState.signedOut |= signinState.watched & previouslySignedIn;
  return kSigninChanged;
}

void ShowSignedOutMessage() {
  const UserMask waiting = signinState.watched & signinState.signedOut & ~signinState.prompted;
  for (int user = 0; user < kUsers && !messageActive; ++user) {
    if (!(waiting & 1u << user)) continue;
    const char* const buttons[] = {StrGetById(kTextOk)};
    if (!SysUiMessageBoxOpen(user, nullptr, StrGetById(kTextSignedOut), buttons, 0)) continue;
    messageActive = true;
    // Set only once the message has opened, so that a refused one is tried again at a later poll.
    signinState.prompted |= 1u << user;
    PadPortNotify(0, nullptr);
  }
}

void ShowSigninInterface() {
  if (!signinState.signinRequested || signinState.systemUiActive) return;
  signinState.signinRequested = false;
  // Marked active without waiting for the notification, so that nothing else opens in the
  // meantime.
  signinState.systemUiActive = console::XamShowSigninUI(1) == console::kSuccess;
}

}  // namespace

bool SigninIsLiveUser(int user) {
  console::SigninInfo info;
  return console::XamUserGetSigninInfo(user, true, &info) == console::kSuccess && info.flags == 1;
}

bool ProfileIsOnlineEnabled(int controller) {
  return controller >= 0 && controller < kUsers && SigninIsLiveUser(controller);
}

bool SigninHasPrivilege(int user, uint32_t privilege) {
  bool granted = false;
  return console::XamUserCheckPrivilege(user, privilege, &granted) == console::kSuccess && granted;
}

void SigninMonitorInit() {
  listener = console::XamNotifyCreateListener(console::kNotifyAreaSystem);
  Scan(console::GetTickCount());
}

uint32_t SigninMonitorPoll(uint32_t now) {
  uint32_t events = ReadNotification(now);
  events |= EndGracePeriod(now);
  if (messageActive) {
    messageActive = !SysUiMessageBoxIdle();
  } else if (!signinState.systemUiActive) {
    ShowSignedOutMessage();
  }
  if (!messageActive) ShowSigninInterface();
  return events;
}

}  // namespace title
