// All open screens and processes.
#pragma once

namespace title {

/// Opens, runs and closes them by their phases.
void ScreenManagerStep();
void ScreenManagerUpdateAll();
void ScreenManagerDrawAll();

/// How many are open.
int ScreenCount();
void ScreenCloseAll();
/// Whether a screen still has something to do before it is closed.
bool ScreenAnyClosing();
void ScreenManagerReset();

}  // namespace title
