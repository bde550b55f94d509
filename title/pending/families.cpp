#include "title/families/render_passes.h"
#include "title/families/stage_points.h"
#include "title/families/task45.h"
#include "title/families/task47.h"

namespace title {

void BrmvSetFlag(int, bool) {}
Vec3 StagePointGet(int) { return {}; }
Vec3 StagePointGetFor(int, int) { return {}; }
void Task45Create() {}
void Task45FilesLoad() {}
bool Task45FilesBusy() { return false; }
void Task45FilesRelease() {}
void Task47Create(uint32_t) {}

}  // namespace title
