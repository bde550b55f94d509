// The steps of a pursuer: an enemy that flies with the player, behind him or beside him, until one of them gives up.
// PursuerUpdate calls them.
#pragma once

#include "title/game/enemies/entry_steps.h"

namespace title {

/// Flies with the player, and away from him. False when it has just left, to come back in a moment.
bool PursuerFollowStep(StageWorldEntry& entry, float rate);

/// Makes its mark, and the arrow that points at it.
void PursuerSpritesSetup(StageWorldEntry& entry);
/// Lets the mark follow it.
void PursuerIndicatorUpdate(StageWorldEntry& entry);
void PursuerSpritesHide(StageWorldEntry& entry);

}  // namespace title
