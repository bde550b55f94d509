#include "title/player/player.h"
#include "title/tasks/display.h"
#include "title/tasks/environment.h"
#include "title/tasks/game_state.h"
#include "title/tasks/id_remap.h"
#include "title/tasks/name_entry.h"
#include "title/tasks/record_sync.h"
#include "title/tasks/record_tables.h"
#include "title/tasks/score.h"
#include "title/tasks/select_screen.h"
#include "title/tasks/session.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/title_show.h"

namespace title {

float DisplayGetWidth() { return 1280; }
float DisplayGetHeight() { return 720; }

void DisplaySetup(int32_t) {}

void FlowSetTask31Flags(uint32_t) {}
void FlowClearTask31Flags(uint32_t) {}
bool FlowTestTask31Flags(uint32_t) { return false; }
bool FlowTask31AllHave(uint32_t) { return false; }
bool FlowTask31IsActive() { return false; }
bool FlowTask31Ready() { return false; }
bool FlowTask31CheckFlag8() { return false; }

void Task55Create() {}
void RecordSyncCreate() {}
void Task15Show(int32_t, int32_t) {}
bool Task15IsIdle() { return true; }

void Task55SetOverride(int32_t) {}
void Task55ClearOverride() {}
uint32_t IdRemap(uint32_t id) { return id; }

/// A selection that takes a second.
void SelectScreenCreate() {
  TaskSetCallbacks(TaskCreateTagged(TaskTag("MSEL"), 0, 6), {.update = +[](void*) {
                     static int32_t frames;
                     if (++frames % 60 != 0) return;
                     GameStateCountIfRequested(kStepSelect);
                     TaskKillCurrent();
                   }});
}

void Task49Create() { GameStateCountIfRequested(kStepNameEntry); }
void ScoreTaskCreate(uint32_t) { PlayerGetSubRecord(0) = {}; }
void ScoreAddPoints(int, uint32_t points) { PlayerGetSubRecord(0).total += points; }
bool ScoreRankCheck() { return true; }
void RecordTableInsert() {}
uint32_t ScoreRoundedTensPlayer(int) { return PlayerGetSubRecord(0).total; }
uint32_t ScoreGetWord16(int) { return 0; }

}  // namespace title
