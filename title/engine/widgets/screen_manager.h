// All open screens and processes.
#pragma once

namespace title {

/// Opens, runs and closes them by their phases.
void ScreenManagerStep();
void ScreenManagerUpdateAll();
void ScreenManagerDrawAll();

void ScreenCloseAll();
/// Whether a screen still has something to do before it is closed.
bool ScreenAnyClosing();
void ScreenManagerReset();

/// For tests: how many are open.
int ScreenCount();

}  // namespace title
