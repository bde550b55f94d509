/*
 * Puts the console's own boxes over the title and reports the results through overlapped records.
 * The boxes go through Show, which announces the box, hands it to the UI thread or answers it at
 * once, announces its end and then calls back. The callback stores the result and completes the
 * record. Without a place this has all happened before the function returns, yet it returns
 * kErrorIoPending just the same.
 */
#include "runtime/console/system_ui.h"

#include <cstdlib>
#include <functional>
#include <mutex>
#include <utility>

#include "runtime/app/log.h"
#include "runtime/app/ui.h"
#include "runtime/console/achievements.h"
#include "runtime/console/content.h"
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
std::function<uint32_t(const MessageBox&)> answerUnseen;

// Copies both pointers under the lock, so a context is never paired with another attachment's
// drawer.
Place GetPlace() {
  std::lock_guard lock(placeMutex);
  return place;
}

/// Shows the box, or answers it with the button that has the focus where there is no place for it.
void Show(const MessageBox& box, const std::function<void(uint32_t)>& answered) {
  XNotifyBroadcast(kNotifySystemUi, true);
  // The end is announced before the callback runs, so when the callback shows a second box, the
  // title gets 1, 0, 1, 0. The captures are copies, as the dialog closes after Show has returned.
  const auto closed = [=](uint32_t button) {
    XNotifyBroadcast(kNotifySystemUi, false);
    answered(button);
  };
  if (const Place shown = GetPlace(); shown.context) {
    shown.context->CallInUIThreadDeferred([=] { new MessageDialog(shown.drawer, box, closed); });
  } else {
    closed(answerUnseen ? answerUnseen(box) : box.focus);
  }
}

constexpr const char* kSavesTitle = "Saved games";
constexpr const char* kFilesTitle = "Game files";
std::string DescribeDamage() {
  const std::string log = rex::LogFile();
  return "The game's files are damaged or incomplete. Copy them again. " +
         (log.empty() ? "The program's output" : "The log " + log) + " names the file.";
}

}  // namespace

void AttachSystemUi(rex::ui::WindowedAppContext* context, rex::ui::ImGuiDrawer* drawer) {
  std::lock_guard lock(placeMutex);
  place = {context, drawer};
}

void AnswerMessageBoxes(std::function<uint32_t(const MessageBox&)> answer) { answerUnseen = std::move(answer); }

uint32_t XamShowMessageBoxUI(const MessageBox& box, uint32_t* pressed, Overlapped* overlapped) {
  // This also refuses a box without buttons, as focus 0 is not below size 0. The record hasn't
  // been begun at this point.
  if (box.focus >= box.buttons.size()) return kErrorInvalidParameter;
  BeginOverlapped(overlapped);
  Show(box, [=](uint32_t button) {
    *pressed = button;
    CompleteOverlapped(overlapped, kSuccess);
  });
  return kErrorIoPending;
}

uint32_t XamShowDeviceSelectorUI(bool asks, uint32_t* device, Overlapped* overlapped) {
  BeginOverlapped(overlapped);
  // Yes gives the device only if its data can be read. Otherwise the result is kNoDevice, and the
  // record still ends with kSuccess.
  const auto chosen = [=](bool wanted) {
    DeviceData data;
    *device = wanted && XamContentGetDeviceData(kOnlyDevice, &data) == kSuccess ? kOnlyDevice : kNoDevice;
    CompleteOverlapped(overlapped, kSuccess);
  };
  if (asks) {
    Show({kSavesTitle, "Save on this computer?", {"Yes", "No"}}, [=](uint32_t button) {
      // Button 0 is "Yes". After "No" the problem stays empty, so `chosen` gets false at once.
      const std::string problem = button == 0 ? DescribeDeviceProblem() : "";
      if (problem.empty()) return chosen(button == 0);
      Show({kSavesTitle, problem, {"Continue"}}, [=](uint32_t) { chosen(true); });
    });
  } else {
    // No box appears, but the title still gets the pair of notices.
    XNotifyBroadcast(kNotifySystemUi, true);
    XNotifyBroadcast(kNotifySystemUi, false);
    chosen(true);
  }
  return kErrorIoPending;
}

uint32_t XamShowAchievementsUI(uint32_t user) {
  if (XamUserGetSigninState(user) == SigninState::NotSignedIn) return kErrorNoSuchUser;
  Show({"Achievements", DescribeAchievements(), {"Close"}}, [](uint32_t) {});
  return kSuccess;
}

uint32_t XamShowGamerCardUIForXUID(uint32_t, uint64_t) { return kErrorNotLoggedOn; }

void XamShowDirtyDiscErrorUI() {
  rex::ui::ShowError(kFilesTitle, DescribeDamage());
  // Without a place nothing is asked to quit.
  if (const Place shown = GetPlace(); shown.context) shown.context->RequestQuit(EXIT_FAILURE);
}
void ShowDamagedFiles() {
  Show({kFilesTitle, DescribeDamage(), {"Continue"}}, [](uint32_t) {});
}

}  // namespace console
