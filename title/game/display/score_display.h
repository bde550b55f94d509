// Shows the scores in play: the chain of hits, the icons, the points, and what single objects paid.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

/// Shows at `position` that a player has scored. `kind` chooses the picture. False when there are too many.
bool ScorePopupAdd(int player, const Vec3& position, uint8_t kind);

}  // namespace title
