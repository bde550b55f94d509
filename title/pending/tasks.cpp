#include "title/tasks/display.h"
#include "title/tasks/environment.h"
#include "title/tasks/flow_controller.h"
#include "title/tasks/game_state.h"
#include "title/tasks/record_sync.h"
#include "title/tasks/title_show.h"

namespace title {

float DisplayGetWidth() { return 1280; }
float DisplayGetHeight() { return 720; }
int32_t GameStateGetStep() { return -1; }

void DisplaySetup(int32_t) {}
void GameStateReset() {}
void GameStateUpdatePose() {}
void GameStateSetFlag21() {}

void Task55Create() {}
void RecordSyncCreate() {}
void FlowTaskCreate() {}
void Task15Show(int32_t, int32_t) {}
bool Task15IsIdle() { return true; }

}  // namespace title
