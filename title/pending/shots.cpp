#include "title/gametasks/shots.h"

namespace title {

void Task22Create(uint32_t) {}
uint32_t Task22GetKindWord52(int32_t) { return 0; }

}  // namespace title
