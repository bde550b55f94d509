// The elements of task 47.
#pragma once

#include <cstdint>

namespace title {

void Task47Create(uint32_t runFlags);

enum Task47Kind : int32_t { kResultElement = 0, kContinueElement = 3, kPreStageElement = 4, kEndingElement = 5 };
/// Does nothing when the element is there.
void Task47KindStart(Task47Kind kind);
void Task47KindStop(Task47Kind kind);
/// Whether it has ended, or was never there.
bool Task47KindIsDone(Task47Kind kind);

}  // namespace title
