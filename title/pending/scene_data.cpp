#include "title/module/scene_player.h"

namespace title {

void Task39RequestStop() {}
int32_t Task39GetTarget() { return 0; }
bool Task39HasTarget() { return false; }
void Task39SetBaseMatrix(const Matrix&) {}
void Task39SetFlag200(bool) {}
float Task39GetFloat16() { return 1; }
float Task39GetFloat24() { return 1; }
int32_t Task39GetViewId() { return 0; }
bool Task39GetScreenFxOn() { return false; }

}  // namespace title
