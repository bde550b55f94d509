// The elements of task 47.
#pragma once

#include <cstdint>

namespace title {

void Task47Create(uint32_t runFlags);

enum Task47Kind : int32_t { kContinueElement = 3, kPreStageElement = 4 };
/// Does nothing when the element is there.
void Task47KindStart(Task47Kind kind);
void Task47KindStop(Task47Kind kind);

}  // namespace title
