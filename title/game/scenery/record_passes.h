// What happens to the records of a set in each frame, after its kind has filled those that are new.
#pragma once

#include "title/game/scenery/set_slot.h"

namespace title {

/// Gives the records their places. The matrix stack holds that of the slot.
void StageObjPlaceRecords(StageObjSetSlot& slot);
/// Rows fade out with their distance.
void StageObjRowFades(StageObjSetSlot& slot);
/// Makes and updates their parts.
void StageObjPartPass(StageObjSetSlot& slot);
/// Leaves out the records whose cells the current view doesn't show. Right before they are drawn: until then the camera
/// may turn to others.
void StageObjCullRecords(StageObjSetSlot& slot);

/// Rows that come in are to be invisible: sets the distance for it, unless the set has its own.
void StageObjInitFadeFar(StageObjSetSlot& slot);

}  // namespace title
