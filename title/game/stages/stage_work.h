// The stage that the player flies through, as others see it. Without one every answer is 0, and what is asked for isn't
// done.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

struct StageWorldEntry;

/// Whether all targets are gone that have to.
bool StageTestFlag1();
/// Whether the stage is won.
bool StageTestFlag2();
/// Ends the stage now.
void StageSetFlag7();
/// Keeps the stage from being won.
void StageSetFlag8(bool on);

// Targets that were destroyed in this stage:
int32_t StageGetWorkU16();       ///< by anybody
int32_t StageGetWorkU16At496();  ///< by the current player
int32_t StageGetWorkU16At506();  ///< those that give no credit
int32_t StageGetWorkU16At508();  ///< those whose partners give none, by the current player
int32_t StageGetWorkU16At510();  ///< the same, by anybody; so far nobody asks

// Targets that are there now:
int32_t StageGetWorkU16At502();  ///< that can be aimed at
int32_t StageGetWorkU16At504();  ///< that are

/// How far enemies and shots are left behind sideways; 1 without a stage.
float StageGetFloat804();

/// The id of the target that the next missile is for; -1: none.
int32_t StageListLowestPendingId();
/// No target takes more missiles than it has now.
void StageListFreezeCounters();
/// The last entry that is linked to this one.
StageWorldEntry* StageObjFindByWord208(int32_t linkId);

// The pursuer that follows the player, if there is one.

/// One more than these while it flies past the player.
enum PursuerState : int32_t {
  kNoPursuer = 0,
  kSecondPursuer = 10,  ///< of kind 30 or 31
  kFirstPursuer = 20,
};
/// PursuerState. Its position is only written when there is one.
int32_t StageTargetQuery(Vec3* position = nullptr);
/// The player has held out: it falls back.
void StageTargetMark27();
// The player has braked, and it flies past him.
void StageTargetMark29_30();  ///< kFirstPursuer
void StageTargetMark29();     ///< kSecondPursuer

}  // namespace title
