/*
 * Runs the start of the game behind a catch, which turns a failure into a log entry and a message
 * to the player, and tells whether the active user is online.
 */
#include "title/online/live.h"

#include <exception>

#include "runtime/app/log.h"
#include "title/core/application.h"
#include "title/core/file_loader.h"
#include "title/core/signin_monitor.h"
#include "title/online/sys_state.h"
#include "title/online/system_ui.h"
#include "title/ui2d/active_controller.h"

namespace title {

void LiveTitleStart(void (*start)()) {
  try {
    start();
  } catch (const std::exception& error) {
    rex::Log("title").critical("The game can't start: {}", error.what());
    // From here on neither hook calls into a game that only half started.
    AppSetFrameHook([] {});
    AppSetDrawHook(nullptr);
    if (!FileLoaderHasFailed()) SysUiDirtyDiscAsync();  // else it has told the player
    FileLoaderExit();
  }
}

bool LiveActiveUserOnline() {
  const int active = PadGetActiveIndex();
  return sysState.isConnected && ProfileIsSignedIn(active) && signinState.live & 1u << active;
}

}  // namespace title
