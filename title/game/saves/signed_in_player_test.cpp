// What the console and the title tell each other about the players who are signed in.
#include "runtime/console/music.h"
#include "runtime/console/notify.h"
#include "runtime/console/user.h"
#include "title/engine/console/invites.h"
#include "title/engine/console/live.h"
#include "title/engine/console/profile_settings.h"
#include "title/engine/console/saves_test_util.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/input/active_controller.h"
#include "title/game/menus/presence.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

using console::Achievement;
using Kind = Achievement::Kind;

class Live : public SavesTest {
 protected:
  Live() {
    ProfileInit();
    ProfileSettingsStart();
    while (!ProfileSettingsIdle()) Step();
    // Relies on the console's settings, so their reading is stepped to its end first.
    ProfileResetFromSystem();
  }
  // The claim, the active controller and the sign-in state are shared by the tests of a process
  // and have to be put back.
  ~Live() override {
    ControllerSetClaimed(0, false);
    PadSetActiveIfNone(-1);
    console::SetSigninState(0, console::SigninState::SignedInLocally);
  }
};

TEST_F(Live, TellsTheConsoleWhatThePlayerHasEarned) {
  const Achievement picture{13, Kind::Picture};
  EXPECT_THAT(console::EarnedAchievements(), testing::ElementsAre(picture)) << "everybody gets it";
  ProfileSetAwardBit(ConsoleAward::LastStages);
  ProfileSetAwardBit(ConsoleAward::Credits);
  ProfileSetAwardBit(ConsoleAward::Gallery);
  ProfileUpdate();
  // Comes too late for the round under way and must go out in a later one, for which the ten steps
  // leave time.
  ProfileSetAwardBit(ConsoleAward::Roll);  // while the first ones are written
  for (int i = 0; i < 10; ++i) {
    Step();
    ProfileUpdate();
  }
  EXPECT_THAT(console::EarnedAchievements(),
              testing::UnorderedElementsAre(picture, Achievement{1}, Achievement{5}, Achievement{17, Kind::Picture},
                                            Achievement{3, Kind::Extra}));
}

TEST_F(Live, TellsAPlayerWhoSignsOut) {
  std::string shown;
  console::AnswerMessageBoxes([&](const console::MessageBox& box) {
    // A box with a single button leaves nothing to choose, so it counts as a message.
    shown += box.buttons.size() == 1 ? "message;" : "question;";
    return 0;
  });
  console::SetSigninState(1, console::SigninState::SignedInLocally);  // else he has a second to come back
  Step();
  console::SetSigninState(0, console::SigninState::NotSignedIn);
  // Goes on well after the message, so that a second one would show up in the string.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_EQ(shown, "message;") << "once";
  EXPECT_FALSE(ProfileActiveIsSignedIn());
  EXPECT_TRUE(SysUiMessageBoxIdle());
  ProfileSaveAll(false);
  EXPECT_TRUE(ProfileSaveIdle()) << "nothing of his can be saved";
  // The fixture puts back only user 0, so the test signs user 1 out itself.
  console::SetSigninState(1, console::SigninState::NotSignedIn);
}

TEST_F(Live, TellsFriendsWhoPlays) {
  console::SetSigninState(1, console::SigninState::SignedInLocally);
  for (int i = 0; i < 3; ++i) {
    Step();
    LivePresenceStep();
  }
  EXPECT_EQ(console::XamUserGetContext(0, console::kContextPresence), 6u);
  // User 1 is signed in but does not play, so his context stays untouched.
  EXPECT_EQ(console::XamUserGetContext(1, console::kContextPresence), 0u);
  console::SetSigninState(1, console::SigninState::NotSignedIn);
}

TEST_F(Live, LeavesTheMusicToWhoeverPlaysHisOwn) {
  // Takes one step between the notification and the look at the flag, so that the title has taken
  // it in.
  const auto plays = [](uint32_t notification, uint32_t parameter) {
    console::XNotifyBroadcast(notification, parameter);
    Step();
    return sysState.playsOwnMusic;
  };
  console::SetMusicState(console::MusicState::Paused);
  Step();
  EXPECT_TRUE(sysState.playsOwnMusic);
  // While the title has control, paused music of the player's does not count. Once control is
  // given back, the state of the music decides again: paused gives true, stopped gives false.
  EXPECT_FALSE(plays(console::kNotifyMusicControlChanged, 1)) << "the title has taken the music player";
  EXPECT_TRUE(plays(console::kNotifyMusicControlChanged, 0));
  console::SetMusicState(console::MusicState::Stopped);
  Step();
  EXPECT_FALSE(plays(console::kNotifyMusicControlChanged, 0));
}

TEST_F(Live, TurnsToInvitationsOneAfterTheOther) {
  console::SetSigninState(1, console::SigninState::SignedInLocally);
  // The console has four users, 0 to 3, so 7 has to be passed over and 1 becomes the first in
  // line.
  for (const uint32_t user : {7, 1, 0}) console::XNotifyBroadcast(console::kNotifyInviteAccepted, user);
  // Nobody answers this save, so it stays open and holds the invitations back until
  // ScreenCloseAll() ends it.
  ProfileSaveAll(false);
  for (int i = 0; i < 5; ++i) Step();
  EXPECT_FALSE(InviteIsReadyFor()) << "something is saved";
  EXPECT_FALSE(LiveInviteReady());
  ScreenCloseAll();
  for (int i = 0; i < 5; ++i) Step();
  EXPECT_EQ(InviteReadyUser(), 1);
  EXPECT_TRUE(InviteIsReadyFor(1));
  EXPECT_FALSE(InviteIsReadyFor(0));
  EXPECT_TRUE(LiveInviteReady());
  PadSetActiveIfNone(-1);
  EXPECT_FALSE(LiveInviteReady()) << "nobody plays";
  PadSetActiveIfNone(0);
  // An invitation goes with its user: once 1 has signed out, the next in line, 0, comes up.
  console::SetSigninState(1, console::SigninState::NotSignedIn);
  for (int i = 0; i < 3; ++i) Step();
  EXPECT_EQ(InviteReadyUser(), 0) << "the first one has gone";
  // A change of the connection drops the invitation that is left, and -1 says that there is none.
  console::XNotifyBroadcast(console::kNotifyConnectionChanged, 0);
  Step();
  EXPECT_EQ(InviteReadyUser(), -1);
}

}  // namespace
}  // namespace title
