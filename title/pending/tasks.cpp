#include "title/tasks/flow_controller.h"
#include "title/tasks/record_sync.h"
#include "title/tasks/title_show.h"

namespace title {

void FlowTaskCreate() {}
void Task15Show(int32_t, int32_t) {}
bool Task15IsIdle() { return true; }

}  // namespace title
