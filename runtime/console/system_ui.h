// What the console itself shows over the title. The title learns by kNotifySystemUi when that comes and goes.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "runtime/console/overlapped.h"

namespace rex::ui {
class ImGuiDrawer;
class WindowedAppContext;
}  // namespace rex::ui

namespace console {

/// Where it is shown. Without a place, a message box is answered at once: see AnswerMessageBoxes.
void AttachSystemUi(rex::ui::WindowedAppContext* context, rex::ui::ImGuiDrawer* drawer);

struct MessageBox {
  std::string title, text;
  std::vector<std::string> buttons;
  uint32_t focus = 0;
};

/// Tells which button to press where nobody can see the boxes. Without an answer it is the one that has the focus.
void AnswerMessageBoxes(std::function<uint32_t(const MessageBox&)> answer);

/// kErrorIoPending: `pressed` gets the button's index before the record is complete.
uint32_t XamShowMessageBoxUI(const MessageBox& box, uint32_t* pressed, Overlapped* overlapped);

/// Lets the user choose a storage device, which `device` holds before the record is complete; kNoDevice if he wants
/// none. With `asks` he is asked although there is only one. Returns kErrorIoPending.
uint32_t XamShowDeviceSelectorUI(bool asks, uint32_t* device, Overlapped* overlapped);

/// Lists what the user has earned. kErrorNoSuchUser when nobody is signed in there.
uint32_t XamShowAchievementsUI(uint32_t user);
/// Another player's card comes from the network: kErrorNotLoggedOn.
uint32_t XamShowGamerCardUIForXUID(uint32_t user, uint64_t xuid);

/// Tells that the game's files can't be read, and ends the title. Returns when the player has seen it.
void XamShowDirtyDiscErrorUI();
/// Tells that some of them can't be read. The title goes on.
void ShowDamagedFiles();

}  // namespace console
