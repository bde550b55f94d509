// What the console itself shows over the title. The title learns by kNotifySystemUi when that comes and goes.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "runtime/console/overlapped.h"

namespace rex::ui {
class ImGuiDrawer;
class WindowedAppContext;
}  // namespace rex::ui

namespace console {

/// Where it is shown. Without a place, a message box is answered at once with the button that has the focus.
void AttachSystemUi(rex::ui::WindowedAppContext* context, rex::ui::ImGuiDrawer* drawer);

struct MessageBox {
  std::string title, text;
  std::vector<std::string> buttons;
  uint32_t focus = 0;
};

/// kErrorIoPending: `pressed` gets the button's index before the record is complete.
uint32_t XamShowMessageBoxUI(const MessageBox& box, uint32_t* pressed, Overlapped* overlapped);

/// Lists what the user has earned. kErrorNoSuchUser when nobody is signed in there.
uint32_t XamShowAchievementsUI(uint32_t user);

/// Tells that the game's files can't be read, and ends the title. Returns when the player has seen it.
void XamShowDirtyDiscErrorUI();

}  // namespace console
