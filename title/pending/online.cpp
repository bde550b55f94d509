#include "title/core/signin_monitor.h"
#include "title/online/live.h"
#include "title/online/options_record.h"
#include "title/online/play_stats.h"
#include "title/online/profile.h"
#include "title/online/progress_record.h"
#include "title/online/system_ui.h"
#include "title/tasks/game_start.h"

namespace title {
namespace {

OptionsRecord options{};

}  // namespace

const OptionsRecord& OptGetRecord() { return options; }
void OptSetRecord(const OptionsRecord& record) { options = record; }

void LiveStartup() { SigninMonitorInit(); }
void LiveDispatchNotifications() { SigninMonitorPoll(); }
void LiveTitleStart() { GameStartUp(); }

void ProfileInit() {}
void ProfileUpdate() {}

bool SysUiSignInBox(int, const char*, const char*, std::span<const char* const>, int) { return false; }
bool SysUiMessageBoxIdle() { return true; }
void SysUiDirtyDiscAsync() {}

void LiveUpdatePresence(int) {}

void ProgressResetLive() {}
bool ProgressGetFlag24() { return false; }
void PlayStatsAddPlayTime() {}

}  // namespace title
