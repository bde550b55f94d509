#include "title/transform/system_load.h"

namespace title {

void SysLoadTaskCreate() {}
void SysSharedDataRelease() {}

}  // namespace title
