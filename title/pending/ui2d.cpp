#include "title/ui2d/strings.h"
#include "title/ui2d/system.h"

namespace title {

const char* StrGetById(int32_t) { return nullptr; }

void SysSetInitFlag() {}
void TitleLaunchExit() {}

}  // namespace title
