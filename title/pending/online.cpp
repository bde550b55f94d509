#include <algorithm>

#include "title/core/signin_monitor.h"
#include "title/online/live.h"
#include "title/online/options_record.h"
#include "title/online/play_stats.h"
#include "title/online/profile.h"
#include "title/online/profile_settings.h"
#include "title/online/progress_record.h"
#include "title/online/save_block.h"
#include "title/online/stage_select.h"
#include "title/online/sys_state.h"
#include "title/player/pad.h"
#include "title/tasks/game_record.h"
#include "title/tasks/game_state.h"
#include "title/ui2d/active_controller.h"
#include "title/ui2d/system.h"

namespace title {
namespace {

OptionsRecord options{};
Static<RecordArea> records;

}  // namespace

const OptionsRecord& OptGetRecord() { return options; }
void OptSetRecord(const OptionsRecord& record) { options = record; }

void LiveStartup() { SigninMonitorInit(); }
void LiveDispatchNotifications() { sysState.events = SigninMonitorPoll(); }

void ProfileInit() {}
void ProfileUpdate() {}
void ProfileSaveAll(bool, int) {}
bool ProfileSaveIdle() { return true; }
bool ProfileActiveIsSignedIn() { return ProfileIsSignedIn(PadGetActiveIndex()); }
bool ProfileSoundSettingOff() { return false; }
/// Until the title ends.
static struct {
  SoundSettings sound{.effects = 5, .music = 15, .speech = 15};
  ControlSettings controls{.hasVibration = 1, .sensitivity = 1};
  uint32_t level = 2;
  bool savesByItself = true;
} profile;
SoundSettings ProfileGetSoundSettings() { return profile.sound; }
void ProfileSetSoundSettings(const SoundSettings& settings) { profile.sound = settings; }
const ControlSettings& ProfileGetPlayerBlock(int) { return profile.controls; }
bool ProfileSetControls(int player, const ControlSettings& settings) {
  profile.controls = settings;
  std::ranges::copy(PadGetConfigRow(settings.layout), profile.controls.buttons);
  PadSlotConfigure(player, profile.controls);
  return true;
}
uint32_t ProfileGetPlayLevelWord() { return profile.level; }
void ProfileSetPlayLevel(uint32_t level) { profile.level = level; }
bool ProfileGetSaveEnable() { return profile.savesByItself; }
void ProfileSetSaveEnable(bool savesByItself) { profile.savesByItself = savesByItself; }
int32_t OptGetPlayLevel() { return profile.level; }
void ProfileSetAwardBit(int, int) {}
static StageMasks stageUnlocks{{1, 0}};
StageMasks ProfileGetStageUnlocks() { return stageUnlocks; }
void ProfileSetStageUnlocks(const StageMasks& masks) { stageUnlocks = masks; }

RecordArea SaveCopyRecordsOut() { return *records; }
void SaveCopyRecordsIn(const RecordArea& area) { *records = area; }
void SaveBlockCommit() {}
void SaveLoad() {}
void SaveFlush() {}

int32_t StageSelectGetValue() { return 0; }

void LiveUpdatePresence(int) {}

void ProgressResetLive() { GameRecordSetVariant(SysGetLanguageClass()); }
ProgressSettings ProgressCopyWords() { return {.hasVibration = true}; }
int32_t ProgressGetByte25() { return 0; }
bool ProgressGetFlag24() { return false; }
bool ProgressGetFlagE() { return true; }
void PlayStatsAddPlayTime() {}
void PlayStatsCountBand(int32_t) {}

void PlayStatsRecordPlay(uint32_t, bool) {}
void PlayStatsCountA() {}
void PlayStatsCountB() {}
void PlayStatsStageBegin(int32_t) {}
void PlayStatsStageEnd(int32_t) {}
void PlayStatsStageCount(int32_t) {}
void PlayStatsStageMark(int32_t) {}
void PlayStatsBeginRun() {}
void PlayStatsEndGame() {}

int32_t StageSelectGetStage() { return 0; }
int32_t StageSelectGetRoute() { return 0; }
void StageSelectReset() {}
void StageSelectOpen() {}
void StageSelectClose() {}
bool StageSelectBusy() { return false; }
void StageSelectCheckCancel() {}

void PlayStatsStageRecordCell(const StageResult&) {}
void PlayStatsCountD() {}
bool GameIsMode5Or13() { return GameStateGetRoute() == 5 || GameStateGetRoute() == 13; }
void StageEndPromptOpen() {}
void StageEndPromptClose() {}
void StageEndPromptClearResult() {}
StageEndAnswer StageEndPromptGetResult() { return StageEndAnswer::None; }

}  // namespace title
