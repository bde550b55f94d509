// Shows the objects of the sets.
#pragma once

#include "title/game/scenery/set_slot.h"

namespace title {

void StageObjMgrDraw(StageObjMgrWork* work);

}  // namespace title
