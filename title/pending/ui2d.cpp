#include <chrono>

#include "title/ui2d/strings.h"
#include "title/ui2d/system.h"

namespace title {

const char* StrGetById(int32_t) { return nullptr; }

uint64_t TimeGetCount() {
  return std::chrono::floor<std::chrono::microseconds>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
void SysSetInitFlag() {}
void TitleLaunchExit() {}

}  // namespace title
