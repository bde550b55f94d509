// The screens to which the one of all settings leads.
#pragma once

#include "title/guest.h"
#include "title/screens/screen.h"

namespace title {

constexpr int kPageCount = 3;
/// Their panels, as numbers of widgetKinds.
inline const Static<u32[kPageCount]> pagePanels{0x82001B34};

constexpr int kSettingCount = 9;
inline const Static<u32[kSettingCount]> settingMaxima{0x82001B58}, settingDefaults{0x82001B7C};

Screen& PagesScreen();      ///< how to play
Screen& PadConfigScreen();  ///< buttons and sticks
Screen& SettingsScreen();   ///< sound and difficulty
Screen& SaveDataScreen();

}  // namespace title
