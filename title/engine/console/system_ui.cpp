/*
 * Puts the console's dialogs behind two screens that exist once each: one for messages, one for
 * achievements and gamer cards. A message is refused while another is open. Both screens wait on
 * SysUiBusy, whose flags are shared with the sign-in monitor: the notifications that
 * SigninMonitorPoll reads clear systemUiActive, so polling has to go on for either screen to
 * finish.
 */
#include "title/engine/console/system_ui.h"

#include "runtime/console/error.h"
#include "runtime/console/system_ui.h"
#include "runtime/console/user.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/screen.h"

namespace title {
namespace {

class SystemMessage : public Screen {
 public:
  console::MessageBox box;
  int GetButton() const { return request_.status == console::kSuccess ? int(pressed_) : -1; }

 private:
  bool StepOpening() override {
    if (SysUiBusy()) return false;
    if (console::XamShowMessageBoxUI(box, &pressed_, &request_) != console::kErrorIoPending) return false;
    // Set without waiting for the notification, so that nothing else is opened in the meantime.
    signinState.systemUiActive = true;
    return true;
  }
  bool StepRunning() override { return console::HasOverlappedIoCompleted(request_) && !SysUiBusy(); }

  uint32_t pressed_ = 0;
  console::Overlapped request_;
};
SystemMessage message;

/// Waits until the player has closed what the console shows.
class SystemScreen : public Screen {
 public:
  enum class Kind { GamerCard, Achievements };
  void Show(Kind kind, uint64_t player = 0) {
    if (!Open()) return;
    kind_ = kind;
    player_ = player;
  }

 private:
  bool StepOpening() override {
    wasShown_ = false;
    const int user = PadGetActiveIndex();
    // The screen is already open at this point, so a refusal has to close it again.
    if (user < 0 || Show(user) != console::kSuccess) Close();
    return true;
  }
  uint32_t Show(int user) const {
    if (kind_ == Kind::Achievements) return console::XamShowAchievementsUI(user);
    return MayView(user) ? console::XamShowGamerCardUIForXUID(user, player_) : console::kErrorAccessDenied;
  }
  bool MayView(int user) const {
    constexpr uint32_t kFriendsCards = 248, kAllCards = 249;
    console::SigninInfo own;
    if (console::XamUserGetSigninInfo(user, false, &own) != console::kSuccess) return false;
    // A player's own card needs no privilege. Friendship is asked about only when the wider
    // privilege is missing.
    return own.xuid == player_ || SigninHasPrivilege(user, kAllCards) ||
           (SigninHasPrivilege(user, kFriendsCards) && console::XamUserAreUsersFriends(user, player_));
  }
  bool StepRunning() override {
    if (wasShown_) return !SysUiBusy();
    // The flag rises only when the notification has been read. Without wasShown_ the first step
    // could find the console idle and end the screen too early.
    wasShown_ = SysUiBusy();
    return false;
  }

  Kind kind_ = Kind::Achievements;
  uint64_t player_ = 0;
  bool wasShown_ = false;
};
SystemScreen screen;

}  // namespace

bool SysUiMessageBoxOpen(int user, const char* title, const char* text, std::span<const char* const> buttons,
                         int focusButton) {
  // Comes first, so that the box of the open message isn't overwritten.
  if (message.IsOpen()) return false;
  const auto toString = [](const char* text) { return std::string(text ? text : ""); };
  // The texts are consecutive: user 2 gets kTextPlayers + 2. Without a title, a user outside the
  // range gets an empty one.
  if (!title && user >= 0 && user < int(console::kMaxUsers)) title = StrGetById(kTextPlayers + user);
  message.box = {toString(title), toString(text), {}, uint32_t(focusButton)};
  for (const char* button : buttons) message.box.buttons.push_back(toString(button));
  return message.Open();
}

bool SysUiMessageBoxIdle() { return !message.IsOpen(); }
int SysUiMessageBoxGetButton() { return message.GetButton(); }

void SysUiShowAchievements() {
  if (ProfileIsSignedIn(PadGetActiveIndex())) screen.Show(SystemScreen::Kind::Achievements);
}
void SysUiShowGamerCard(uint64_t player) {
  if (LiveActiveUserOnline()) screen.Show(SystemScreen::Kind::GamerCard, player);
}
bool LiveRequestIdle() { return !screen.IsOpen(); }

bool SysUiBusy() { return signinState.systemUiActive || signinState.signinRequested; }

}  // namespace title
