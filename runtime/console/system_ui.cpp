#include "runtime/console/system_ui.h"

#include <mutex>

#include "runtime/app/ui.h"
#include "runtime/console/error.h"
#include "runtime/console/message_dialog.h"
#include "runtime/console/notify.h"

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

}  // namespace

void AttachSystemUi(rex::ui::WindowedAppContext* context, rex::ui::ImGuiDrawer* drawer) {
  std::lock_guard lock(placeMutex);
  place = {context, drawer};
}

uint32_t XamShowMessageBoxUI(const MessageBox& box, uint32_t* pressed, Overlapped* overlapped) {
  if (box.focus >= box.buttons.size()) return kErrorInvalidParameter;
  BeginOverlapped(overlapped);
  XNotifyBroadcast(kNotifySystemUi, true);
  const auto answered = [=](uint32_t button) {
    *pressed = button;
    XNotifyBroadcast(kNotifySystemUi, false);
    CompleteOverlapped(overlapped, kSuccess);
  };
  if (const Place shown = GetPlace(); shown.context) {
    shown.context->CallInUIThreadDeferred([=] { new MessageDialog(shown.drawer, box, answered); });
  } else {
    answered(box.focus);
  }
  return kErrorIoPending;
}

void XamShowDirtyDiscErrorUI() {
  rex::ui::ShowError("Game files", "The game's files are damaged or incomplete. The log names the file.");
  if (const Place shown = GetPlace(); shown.context) shown.context->RequestQuit();
}

}  // namespace console
