#include "title/tasks/display.h"
#include "title/tasks/environment.h"
#include "title/tasks/flow_controller.h"
#include "title/tasks/record_sync.h"
#include "title/tasks/session.h"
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
void FlowTaskCreate() {}
void Task15Show(int32_t, int32_t) {}
bool Task15IsIdle() { return true; }

}  // namespace title
