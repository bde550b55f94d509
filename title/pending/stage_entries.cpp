/*
 * Answers for a stage without objects: lookups give null, -1 or an empty optional, and counts are
 * zero. No state is kept, so the order of calls doesn't matter and nothing that is set can be read
 * back.
 */
#include "title/stagestate/stage_entries.h"
#include "title/stage/entry_steps.h"
#include "title/stage/stage_work.h"

namespace title {

// Fixed at true while flag 2 is fixed at false; the setters change neither.
bool StageTestFlag1() { return true; }
bool StageTestFlag2() { return false; }
void StageSetFlag7() {}
void StageSetFlag8(bool) {}

int32_t StageGetWorkU16() { return 0; }
int32_t StageGetWorkU16At496() { return 0; }
int32_t StageGetWorkU16At502() { return 0; }
int32_t StageGetWorkU16At504() { return 0; }
int32_t StageGetWorkU16At506() { return 0; }
int32_t StageGetWorkU16At508() { return 0; }
int32_t StageGetWorkU16At510() { return 0; }
float StageGetFloat804() { return 1; }

int32_t StageListLowestPendingId() { return -1; }
void StageListFreezeCounters() {}
StageWorldEntry* StageObjFindByWord208(int32_t) { return nullptr; }

// The vector isn't written, so its contents mean nothing to the caller when kNoPursuer comes back.
int32_t StageTargetQuery(Vec3*) { return kNoPursuer; }
void StageTargetMark27() {}
void StageTargetMark29() {}
void StageTargetMark29_30() {}

void StageTrackPlayer(StageTaskWork&) {}
void StageActivationPass(StageTaskWork&) {}
void StageEndOfFrame(StageTaskWork&) {}
void StageTaskDraw(StageTaskWork&) {}
void StageWorldEntrySetup(StageWorldEntry&, const StagePlacement&) {}

bool StagePlaySound(uint32_t) { return false; }
bool StagePlaySoundGain(uint32_t, float) { return false; }
SndRequest* StagePlaySoundHandle(uint32_t, float) { return nullptr; }
bool StageKindOptionGate(int32_t) { return false; }

// Empty rather than a zero vector, which would pass for a real place; callers have to test the
// optional before they read it.
std::optional<Vec3> StageObjGetPosition(int32_t) { return {}; }
std::optional<Vec3> StageObjGetAimPoint(int32_t) { return {}; }
std::optional<Vec3> StageObjGetProjected(int32_t) { return {}; }
std::optional<Vec3> StageObjGetAuxVector(int32_t) { return {}; }
std::optional<Vec3> StageObjGetAnchorDefault(int32_t) { return {}; }
bool StageObjIsAnchorNoOffset(int32_t) { return false; }
void StageObjSetOffset(int32_t, const Vec3&) {}
float StageObjGetMotionTime(int32_t) { return 0; }

// Any id gets kind 1 although its actor is null, so the kind doesn't prove that an object exists.
int32_t StageObjGetKind(int32_t) { return 1; }
Actor* StageObjGetActor(int32_t) { return nullptr; }
// The result is 1 whatever value is passed in.
float StageObjSetActorValue(int32_t, float) { return 1; }
float StageObjGetParamA(int32_t) { return 1; }
std::optional<int32_t> StageObjGetRemaining(int32_t) { return {}; }
void StageObjApplyDamage(int32_t, int32_t) {}

// Leaves the span as it was; the count of 0 tells the caller to read none of it.
int32_t StageObjCollectIds(std::span<int32_t>) { return 0; }
TargetState StageObjGetMarkState(int32_t) { return TargetState::None; }
ShootableCount StageWorldCountShootable() { return {}; }
void StageObjSetMarkerMode(int32_t, MarkerMode) {}
bool StageObjGetMarkerVisible(int32_t) { return false; }
void StageObjSetTargetable(int32_t, bool) {}
void StageObjStepCounter(int32_t, bool) {}
void StageWorldSetBit5All(bool) {}
void StageWorldSetSegmentActive(bool) {}

}  // namespace title
