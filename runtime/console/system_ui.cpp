#include "runtime/console/system_ui.h"

#include <fmt/format.h>

#include <cstdlib>
#include <functional>
#include <mutex>

#include "runtime/app/log.h"
#include "runtime/app/ui.h"
#include "runtime/console/achievements.h"
#include "runtime/console/error.h"
#include "runtime/console/message_dialog.h"
#include "runtime/console/notify.h"
#include "runtime/console/user.h"

namespace console {
namespace {

struct Place {
  rex::ui::WindowedAppContext* context = nullptr;
  rex::ui::ImGuiDrawer* drawer = nullptr;
};

std::mutex placeMutex;
Place place;

Place GetPlace() {
  std::lock_guard lock(placeMutex);
  return place;
}

/// Shows the box, or answers it with the button that has the focus where there is no place for it.
void Show(const MessageBox& box, const std::function<void(uint32_t)>& answered) {
  XNotifyBroadcast(kNotifySystemUi, true);
  const auto closed = [=](uint32_t button) {
    XNotifyBroadcast(kNotifySystemUi, false);
    answered(button);
  };
  if (const Place shown = GetPlace(); shown.context) {
    shown.context->CallInUIThreadDeferred([=] { new MessageDialog(shown.drawer, box, closed); });
  } else {
    closed(box.focus);
  }
}

}  // namespace

void AttachSystemUi(rex::ui::WindowedAppContext* context, rex::ui::ImGuiDrawer* drawer) {
  std::lock_guard lock(placeMutex);
  place = {context, drawer};
}

uint32_t XamShowMessageBoxUI(const MessageBox& box, uint32_t* pressed, Overlapped* overlapped) {
  if (box.focus >= box.buttons.size()) return kErrorInvalidParameter;
  BeginOverlapped(overlapped);
  Show(box, [=](uint32_t button) {
    *pressed = button;
    CompleteOverlapped(overlapped, kSuccess);
  });
  return kErrorIoPending;
}

uint32_t XamShowAchievementsUI(uint32_t user) {
  if (XamUserGetSigninState(user) == SigninState::NotSignedIn) return kErrorNoSuchUser;
  std::string text;
  for (const Achievement& earned : EarnedAchievements()) {
    if (earned.user == user) text += fmt::format("Achievement {}\n", earned.id);
  }
  Show({"Achievements", text.empty() ? "None earned yet" : text, {"Close"}}, [](uint32_t) {});
  return kSuccess;
}

void XamShowDirtyDiscErrorUI() {
  const std::string log = rex::LogFile();
  rex::ui::ShowError("Game files", "The game's files are damaged or incomplete. " +
                                       (log.empty() ? "The program's output" : "The log " + log) + " names the file.");
  if (const Place shown = GetPlace(); shown.context) shown.context->RequestQuit(EXIT_FAILURE);
}

}  // namespace console
