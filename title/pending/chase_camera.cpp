#include "title/gametasks/param_task.h"

namespace title {

void ParamTaskCreate(uint32_t) {}
void ParamTaskBlend(int32_t, int32_t, float) {}
void ParamTaskRequestSnap() {}
bool ParamTaskIsRollLinked() { return false; }
void ParamTaskStartShake(CameraShake) {}

}  // namespace title
