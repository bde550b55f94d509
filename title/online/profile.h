// The players' profiles and options.
#pragma once

#include "title/guest.h"

namespace title {

void ProfileInit();
/// Writes changes back. Once a frame.
void ProfileUpdate();

/// How a player steers.
struct ControlSettings {
  u32 layout;  ///< of the buttons
  u32 hasVibration;
  u32 flipsY, flipsX;
  u32 sensitivity;  ///< 0: slow, 1: normal, 2: quick
  u32 buttons[10];  ///< of the game, in the order of the layout's
};
static_assert(sizeof(ControlSettings) == 60);
const ControlSettings& ProfileGetPlayerBlock(int player);

constexpr int kActiveController = -1;
/// Whether sounds come from where they belong.
bool ProfileSoundSettingOff();

/// Grants a controller's player an award.
void ProfileSetAwardBit(int award, int controller = kActiveController);

}  // namespace title
