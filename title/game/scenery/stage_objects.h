// The objects that make up the scenes of the stages.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Tasks 11 and 12, and the one that moves the light over the scene.
void StageObjMgrCreate(uint32_t runMode);
/// The number of the set that is shown; -1 without these tasks.
int32_t StageObjGetActiveSetId();

/// Puts another set in place of the current one, until StageObjRestartSet. Does nothing while one is there already.
void StageObjStartSet(int32_t set);
void StageObjRestartSet();
/// Nothing moves any more.
void StageObjStopSet();

// From one stage to the next: a set of its own hides the change.

/// Starts to hide the scene, which then waits for the next set, and for `holds` to end. With `cuts` the new scene is
/// shown at once, otherwise it comes slowly.
void StageObjSetTransitionControl(bool holds, bool cuts);
/// The set that comes next.
void StageObjQueueNextSet(int32_t set, bool loadsAtOnce);
/// Whether the objects of the next stage are there.
bool StageObjGetStatusByte();
/// Whether the scene is hidden.
bool StageObjValueIsDefault();

/// Leaves the objects where they are instead of moving them with the player's place in the world.
void StageObjSetFlagBit30(bool on);
/// How far they are raised.
float StageObjGetOffsetY();

/// Scrolls them by the player's movement.
void StageObjScrollByPlayer();

constexpr int32_t kAnyPath = -1;
/// The number of the stage's path that comes nearest to a position at its depth, and the point where it does; -1: none.
int32_t StageObjPlayerPass(const Vec3& position, int32_t path = kAnyPath, Vec3* point = nullptr);

}  // namespace title
