/*
 * Leaves layers, rigs and elements unchanged on every update.
 */
#include "title/families/task45.h"

namespace title {

void Task45Layer::Update() {}
void Task45Rig::Update() {}
void Task45Element::Update() {}

}  // namespace title
