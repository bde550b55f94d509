#include "title/engine/console/live.h"

#include <exception>

#include "runtime/app/log.h"
#include "runtime/console/notify.h"
#include "runtime/console/user.h"
#include "title/engine/console/active_controller.h"
#include "title/engine/console/invites.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/console/sys_state.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/files/file_loader.h"
#include "title/game/flow/application.h"

namespace title {
namespace {

console::Handle listener;

void ReadNotification() {
  uint32_t id, parameter;
  if (!console::XNotifyGetNext(listener, &id, &parameter)) return;
  if (id == console::kNotifyConnectionChanged) {
    sysState.isConnected = parameter == console::kConnectionEstablished;
    if (!sysState.isConnected) InviteQueueClear();
  }
  if (id == console::kNotifyInviteAccepted) InviteQueuePush(int(parameter));
  if (id == console::kNotifyMusicChanged) sysState.playsOwnMusic = parameter != 0;
}

}  // namespace

void LiveStartup() {
  const uint32_t region = console::XGetGameRegion();
  sysState = {.regionClass = region == console::kRegionJapan          ? 0
                             : region == console::kRegionNorthAmerica ? 1
                                                                      : 2,
              .languageClass = console::XGetLanguage() != console::kLanguageJapanese};
  InviteQueueClear();
  SigninMonitorInit();
  listener = console::XamNotifyCreateListener(console::kNotifyAreaLive | console::kNotifyAreaMusic);
  LiveUpdatePresence(-1);
}

void LiveDispatchNotifications() {
  sysState.events = SigninMonitorPoll();
  if (sysState.events == kSigninChanged) LiveUpdatePresence(-1);
  ReadNotification();
  InviteQueueStep();
}

void LiveTitleStart(void (*start)()) {
  try {
    start();
  } catch (const std::exception& error) {
    rex::Log("title").critical("The game can't start: {}", error.what());
    AppSetFrameHook([] {});
    AppSetDrawHook(nullptr);
    if (!FileLoaderHasFailed()) SysUiDirtyDiscAsync();  // else it has told the player
    FileLoaderExit();
  }
}

bool LiveInviteReady() { return InviteIsReadyFor() && ProfileIsSignedIn(PadGetActiveIndex()); }

}  // namespace title
