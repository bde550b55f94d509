/*
 * Provides no rigs, motions or elements: lookups return null or a "none" id. Loading does nothing
 * and is never busy, so a wait for the files ends at once.
 */
#include "title/families/task45.h"

namespace title {

void Task45Create() {}
void Task45FilesLoad() {}
bool Task45FilesBusy() { return false; }
void Task45FilesRelease() {}
const RigFile* Task45RigData() { return nullptr; }
const RigMotionFile* Task45MotionData() { return nullptr; }
int32_t Task45FindBlockEntry(const char*) { return kNoMotionId; }

int32_t Task45KindFind(const char*) { return kNoFigure; }
int32_t Task45KindGetValue(int32_t) { return -1; }
Task45Element* Task45ElementCreate() { return nullptr; }
void Task45ElementDestroy(Task45Element*) {}

void Task45Element::Draw() {}
// Kind and placement are the only values that the setters here keep; variant, motion, speed and
// seek are dropped.
void Task45Element::SetKind(int32_t value) { kind = value; }
void Task45Element::SetVariant(int32_t, int32_t) {}
void Task45Element::SetMatrix(const Matrix& matrix) { placement = matrix; }
void Task45Element::PlayMotion(int32_t) {}
void Task45Element::SetMotionSpeed(float) {}
void Task45Element::SetSeek(float) {}
void Task45Element::SetEndPoint(float) {}

}  // namespace title
