// No recorded flights.
#include "title/module/demo_run.h"

namespace title {

void Task16Start(uint8_t) {}
void Task16RequestEnd(int32_t) {}

}  // namespace title
