/*
 * Keeps a chart that draws and counts nothing. Each kind is done whenever it is asked, so code
 * that waits for one goes on at once with tallies and grades of zero.
 */
#include "title/families/task47.h"

namespace title {

void Task47Create(uint32_t) {}
void Task47KindStart(Task47Kind) {}
void Task47KindStop(Task47Kind) {}
bool Task47KindIsDone(Task47Kind) { return true; }

StageChart::StageChart(Task47Kind kind) : kind_(kind) {}
StageChart::~StageChart() {}
void StageChart::Update() {}
void StageChart::Draw() {}

PlayFigures Task47FillScores() { return {}; }
int32_t Task47GradeTally16(Task47Kind, uint32_t) { return 0; }
int32_t Task47GradeTally24(Task47Kind, uint32_t) { return 0; }
int32_t Task47GradeTime(Task47Kind, int32_t) { return 0; }

}  // namespace title
