/*
 * Keeps the number of the one active controller and answers for sign-ins from the bit masks in
 * signinState, where bit n stands for controller n.
 */
#include "title/engine/input/active_controller.h"

#include "title/engine/core/sys_state.h"

namespace title {
namespace {

constexpr int kControllers = 4;

int active = -1;

bool IsController(int number) { return number >= 0 && number < kControllers; }

}  // namespace

int PadGetActiveIndex() { return active; }

void PadSetActiveIfNone(int controller) {
  if (!IsController(controller)) {
    active = -1;
  } else if (active < 0) {
    active = controller;
  }
}

void ControllerSetClaimed(int controller, bool claimed) {
  if (!IsController(controller)) return;
  const UserMask user = 1u << controller;
  signinState.watched = claimed ? signinState.watched | user : signinState.watched & ~user;
  // Claiming and letting go both start afresh: an earlier sign-out or prompt of this user is
  // forgotten.
  signinState.signedOut &= ~user;
  signinState.prompted &= ~user;
}

void ControllerClaimIfNotActive(int controller, bool claimed) {
  if (controller != active) ControllerSetClaimed(controller, claimed);
}

bool ProfileIsSignedIn(int controller) {
  if (!IsController(controller)) return false;
  return signinState.signedIn & ~(signinState.watched & signinState.signedOut) & 1u << controller;
}

bool LiveActiveUserOnline() {
  // ProfileIsSignedIn is false for -1, so the shift isn't reached without an active controller.
  return sysState.isConnected && ProfileIsSignedIn(active) && signinState.live & 1u << active;
}

}  // namespace title
