#include "title/stageobjects/markers.h"

namespace title {

void Task9Create(uint32_t) {}

}  // namespace title
