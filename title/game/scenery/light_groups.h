// A part of a stage object: lights that swell and fade.
#pragma once

#include "title/game/scenery/set_kinds.h"

namespace title {

void StageObjPartGroupUpdate(const StageObjPart& part, DisplayObject* object);
void StageObjPartGroupDraw(const StageObjPart& part);

}  // namespace title
