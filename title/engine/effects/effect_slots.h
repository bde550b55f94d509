// Where effects live: 600 slots, each with the particles of one effect.
#pragma once

#include <cstdint>
#include <optional>

namespace title {

/// Nothing when all are taken.
std::optional<int32_t> EffectSlotTake(int32_t kind, int32_t objectList);
/// Frees the slot with its particles.
void EffectSlotFree(int32_t slot);

// For the objects of the scene.

/// Ends all effects, and makes their kinds ready to be drawn.
void EffectSystemInit();
/// Once in a frame, behind the update of the effects: the worker threads start to move their particles. Whoever touches
/// particles waits for them first: WorkerPoolWaitIdle.
void EffectFrameUpdate();

}  // namespace title
