/*
 * Drives the monitor through the runtime's console: a test changes sign-in states or broadcasts a
 * notification, polls with a time of its own choosing, and checks the returned bits and
 * signinState. That state is global, so the fixture sets it up and puts it back around each test.
 * Masks have one bit per user: 1 is user 0, 2 is user 1 and 3 is both.
 */
#include "title/engine/console/signin_monitor.h"

#include <gtest/gtest.h>

#include "runtime/console/notify.h"
#include "runtime/console/user.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/widgets/screen_manager.h"

namespace title {
namespace {

using console::SigninState;

/// Users 0 and 1 are signed in, and watched.
class SigninMonitor : public testing::Test {
 protected:
  SigninMonitor() {
    // Both sign in before SigninMonitorInit, so that its first scan already counts them. Finding
    // somebody, that scan also ends a grace period left pending by an earlier test.
    SignIn(0, SigninState::SignedInLocally);
    SignIn(1, SigninState::SignedInToLive);
    SigninMonitorInit();
    ControllerSetClaimed(0, true);
    ControllerSetClaimed(1, true);
  }
  ~SigninMonitor() override {
    ControllerSetClaimed(0, false);
    ControllerSetClaimed(1, false);
    PadSetActiveIfNone(-1);
    ScreenManagerReset();                     // which shows the monitor's message
    SignIn(0, SigninState::SignedInLocally);  // as the console starts
    for (int user = 1; user < 4; ++user) SignOut(user);
    signinState = {};
  }

  static void SignIn(int user, SigninState state) { console::SetSigninState(user, state); }
  static void SignOut(int user) { SignIn(user, SigninState::NotSignedIn); }
};

TEST_F(SigninMonitor, MarksAWatchedPlayerWhoLeavesWhileOthersStay) {
  EXPECT_EQ(signinState.signedIn, 3u);
  EXPECT_EQ(signinState.live, 2u);
  SignOut(0);
  EXPECT_EQ(SigninMonitorPoll(0), kSigninChanged);
  EXPECT_EQ(SigninMonitorPoll(0), 0u) << "one notification, told once";
  EXPECT_EQ(signinState.signedOut, 1u);
  SignIn(0, SigninState::SignedInLocally);
  SigninMonitorPoll(0);
  EXPECT_FALSE(ProfileIsSignedIn(0)) << "the title hasn't dealt with the sign-out yet";
  ControllerSetClaimed(0, true);
  EXPECT_TRUE(ProfileIsSignedIn(0));
}

TEST_F(SigninMonitor, GivesEverybodyASecondToComeBack) {
  SignOut(0);
  EXPECT_EQ(SigninMonitorPoll(0), kSigninChanged);
  const uint32_t start = 0xFFFFFF00;  // the clock wraps on the way
  SignOut(1);
  EXPECT_EQ(SigninMonitorPoll(start), 0u);
  EXPECT_EQ(SigninMonitorPoll(start + 999), 0u);
  // User 1 is not marked until his grace period is over.
  EXPECT_EQ(signinState.signedOut, 1u);
  EXPECT_EQ(SigninMonitorPoll(start + 1000), kSigninChanged);
  EXPECT_EQ(signinState.signedOut, 3u);
  EXPECT_EQ(SigninMonitorPoll(start + 2000), 0u);
}

TEST_F(SigninMonitor, ComparesWithThoseBeforeWhenSomebodyComesBackInTime) {
  SignOut(0);
  SigninMonitorPoll(0);
  ControllerSetClaimed(0, true);
  SignOut(1);
  EXPECT_EQ(SigninMonitorPoll(0), 0u);
  SignIn(0, SigninState::SignedInLocally);
  EXPECT_EQ(SigninMonitorPoll(500), kSigninChanged);
  // The new claim took user 0 out of signedOut, so only user 1 is left. The return in time also
  // cancelled the grace period, hence no event at 5000.
  EXPECT_EQ(signinState.signedOut, 2u);
  EXPECT_EQ(SigninMonitorPoll(5000), 0u);
}

TEST_F(SigninMonitor, TellsWhatElseHappened) {
  // Polls until nothing is reported, so that the cases below see only their own broadcast.
  while (SigninMonitorPoll(0)) {
  }
  PadSetActiveIfNone(1);
  // With user 1 active, the profile mask 2 is his and 1 is not.
  const struct {
    uint32_t id, parameter, events;
  } cases[] = {
      {console::kNotifySystemUi, 1, kSystemUiChanged},
      {console::kNotifySystemUi, 0, kSystemUiChanged},
      {console::kNotifyStorageChanged, 0, kStorageChanged},
      {console::kNotifyProfileChanged, 2, kProfileChanged},
      {console::kNotifyProfileChanged, 1, 0},
      {12, 0, 0},
      {0x02000001, 0, 0},
  };
  for (const auto& test : cases) {
    console::XNotifyBroadcast(test.id, test.parameter);
    EXPECT_EQ(SigninMonitorPoll(0), test.events) << test.id;
  }
}

TEST_F(SigninMonitor, AsksForSomebodyOnlyWhileTheSystemIsOutOfTheWay) {
  while (SigninMonitorPoll(0)) {
  }
  signinState.signinRequested = true;
  console::XNotifyBroadcast(console::kNotifySystemUi, 1);
  SigninMonitorPoll(0);
  EXPECT_TRUE(signinState.signinRequested);
  console::XNotifyBroadcast(console::kNotifySystemUi, 0);
  // This one poll both reads that the system's screen has closed and serves the waiting request.
  SigninMonitorPoll(0);
  EXPECT_FALSE(signinState.signinRequested);
}

}  // namespace
}  // namespace title
