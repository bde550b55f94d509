#include "title/engine/console/invites.h"

#include "runtime/console/user.h"
#include "title/engine/console/profile_settings.h"
#include "title/engine/console/ranking.h"
#include "title/engine/console/save_content.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/core/containers.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"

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
  return isReady && (user == kAnyUser || (waiting.front() == user && ProfileIsSignedIn(user)));
}
int InviteReadyUser() { return isReady ? waiting.front() : -1; }

}  // namespace title
