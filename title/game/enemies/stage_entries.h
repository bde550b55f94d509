// What the rest of the game asks of single entries of the stage, and does to them, by their ids. Without such an entry
// the answers are 0 or nothing, and nothing happens.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/math/vector.h"

namespace title {

struct Actor;

// Where it is.

std::optional<Vec3> StageObjGetPosition(int32_t id);
/// Where it is aimed at: one of its points, or its position.
std::optional<Vec3> StageObjGetAimPoint(int32_t id);
/// On the screen; z is the depth.
std::optional<Vec3> StageObjGetProjected(int32_t id);
std::optional<Vec3> StageObjGetAuxVector(int32_t id);  ///< its angles
/// Its last step along its path. Nothing when it has none.
std::optional<Vec3> StageObjGetAnchorDefault(int32_t id);
/// Whether it moves with the stage.
bool StageObjIsAnchorNoOffset(int32_t id);

/// Moves it aside from its path.
void StageObjSetOffset(int32_t id, const Vec3& offset);
float StageObjGetMotionTime(int32_t id);  ///< frames along its path
/// Puts it where its path leads in this time. False without a path.
bool StageObjAdvanceMotion(int32_t id, float time);
/// Moves an entry that the player has left behind along its path until it is there, from him; below 0 is ahead. False
/// when the path ends before.
bool StageObjAdvanceToDistance(int32_t id, float z);

// What it is.

int32_t StageObjGetKind(int32_t id);  ///< 1 without an entry
Actor* StageObjGetActor(int32_t id);
/// Sets how strongly its actor shows, and returns that: from 0 to 1; -1 without an entry.
float StageObjSetActorValue(int32_t id, float level);
/// How many frames this update counts for; -1 without an entry.
float StageObjGetParamA(int32_t id);

std::optional<int32_t> StageObjGetRemaining(int32_t id);  ///< durability
void StageObjApplyDamage(int32_t id, int32_t damage);

// Targets of events.

/// The first of their ids; gives back how many there are in `ids`.
int32_t StageObjCollectIds(std::span<int32_t> ids);
enum class TargetState : int32_t { None = -1, NoTarget, Minor, Target, TargetOfMinor };
TargetState StageObjGetMarkState(int32_t id);
struct ShootableCount {
  int32_t targets, others;
  bool isScriptOver = true;  ///< no more will come
};
ShootableCount StageWorldCountShootable();

enum class MarkerMode : int32_t { Off, On, Strong };
/// Wakes the entry, too.
void StageObjSetMarkerMode(int32_t id, MarkerMode mode);
bool StageObjGetMarkerVisible(int32_t id);
void StageObjSetTargetable(int32_t id, bool on);
/// A missile is on its way to it, or no longer.
void StageObjStepCounter(int32_t id, bool up);

/// They don't come back when the stage is played again.
void StageObjMarkGone(std::span<const int32_t> ids);
bool StageObjRetireById(int32_t id);

// All entries.

/// They cease fire.
void StageWorldSetBit5All(bool on);
/// The barriers are on.
void StageWorldSetSegmentActive(bool on);
void StageRemoveAllIfRunning();
/// Everything comes back when the stage is played again, or already now.
void StageObjStateClearNow(bool now);
/// Brings back what a stage has placed. False without a stage.
bool StageObjStateClearFor(int32_t stage);

}  // namespace title
