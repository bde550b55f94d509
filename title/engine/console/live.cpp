#include "title/engine/console/live.h"

#include "runtime/console/music.h"
#include "runtime/console/notify.h"
#include "title/engine/console/invites.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"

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
  if (id == console::kNotifyLinkChanged) sysState.isLinked = parameter != 0;
  if (id == console::kNotifyMusicChanged) sysState.playsOwnMusic = parameter != 0;
  if (id == console::kNotifyMusicControlChanged) {
    sysState.playsOwnMusic = parameter == 0 && console::XMPGetStatus() != console::MusicState::Stopped;
  }
}

}  // namespace

void LiveStartup() {
  sysState = {};
  InviteQueueClear();
  SigninMonitorInit();
  listener = console::XamNotifyCreateListener(console::kNotifyAreaLive | console::kNotifyAreaMusic);
}

void LiveDispatchNotifications() {
  sysState.events = SigninMonitorPoll();
  ReadNotification();
  InviteQueueStep();
}

bool LiveInviteReady() { return InviteIsReadyFor() && ProfileIsSignedIn(PadGetActiveIndex()); }

}  // namespace title
