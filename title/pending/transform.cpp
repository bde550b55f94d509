#include "title/transform/draw2d.h"
#include "title/transform/system_load.h"

namespace title {

void Draw2DFrameBegin() {}
void Draw2DShutdown() {}

void SysLoadTaskCreate() {}
void SysSharedDataRelease() {}

}  // namespace title
