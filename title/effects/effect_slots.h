// Where effects live.
#pragma once

namespace title {

void EffectSlotsAlloc();
void EffectSlotsFree();

// For the objects of the scene.

/// Ends all effects, and makes their kinds ready to be drawn.
void EffectSystemInit();
/// Once in a frame, behind the update of the effects: starts to move their particles.
void EffectFrameUpdate();

}  // namespace title
