/*
 * Queues users and reports the first as ready once he is signed in and the system's dialogs,
 * saves, profile settings and ranking are all idle.
 */
#include "title/online/invites.h"

#include "runtime/console/user.h"
#include "title/core/containers.h"
#include "title/core/signin_monitor.h"
#include "title/online/profile_settings.h"
#include "title/online/ranking.h"
#include "title/online/save_content.h"
#include "title/online/system_ui.h"
#include "title/ui2d/active_controller.h"

namespace title {
namespace {

Deque<int> waiting;
bool isReady = false;

}  // namespace

void InviteQueuePush(int user) { waiting.push_back(user); }

void InviteQueueClear() {
  waiting.clear();
  isReady = false;
}

void InviteQueueStep() {
  if (waiting.empty()) return;
  const int user = waiting.front();
  if (user < 0 || user >= int(console::kMaxUsers) || !(signinState.signedIn & 1u << user)) {
    waiting.pop_front();
    isReady = false;
  } else if (!SysUiBusy() && SaveContentIsIdle() && ProfileSettingsIdle() && RankingIsIdle()) {
    isReady = true;
  }
}

bool InviteIsReadyFor(int user) {
  // The queue can't be empty here: isReady is set only while a user waits, and is cleared whenever
  // the first one is taken out.
  return isReady && (user == kAnyUser || (waiting.front() == user && ProfileIsSignedIn(user)));
}
int InviteReadyUser() { return isReady ? waiting.front() : -1; }

}  // namespace title
