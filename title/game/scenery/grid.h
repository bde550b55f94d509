// How the grids of set_slot.h move past the player.
#pragma once

#include "title/game/scenery/set_slot.h"

namespace title {

/// Moves the player over the set, by way of the world.
void StageObjScroll(StageObjSetSlot& slot, const Vec3& way);
/// Goes on to the next cell when he has left this one.
void StageObjWrapScroll(StageObjSetSlot& slot);
/// What is near the player can be hit from now on, where it stands.
void StageObjCollideWindow(const StageObjSetSlot& slot);

}  // namespace title
