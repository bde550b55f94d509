// The screens to which the one of all settings leads.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/input/pad_tables.h"
#include "title/engine/widgets/screen.h"

namespace title {

constexpr int kPageCount = 3;
/// Their panels, as numbers of widgetKinds.
inline const Static<u32[kPageCount]> pagePanels{0x82001B34};

constexpr int kSettingCount = 9;
inline const Static<u32[kSettingCount]> settingMaxima{0x82001B58}, settingDefaults{0x82001B7C};

/// The animations that show the layouts of the buttons.
extern const Static<Ptr<const char>[kPadLayoutCount]> padPreviews;

Screen& PagesScreen();      ///< how to play
Screen& PadConfigScreen();  ///< buttons and sticks
Screen& SettingsScreen();   ///< sound and difficulty
Screen& SaveDataScreen();

}  // namespace title
