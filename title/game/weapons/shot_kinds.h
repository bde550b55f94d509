// What the kinds of shots are like, and what their functions are made of.
#pragma once

#include <span>

#include "title/engine/core/guest.h"
#include "title/game/weapons/shots.h"

namespace title {

/// Null functions do nothing.
struct ShotKindEntry {
  int32_t damage, strength;
  float size, reach;
  float speed, acceleration, topSpeed;  ///< in a frame
  uint32_t flags;                       ///< ShotKindFlag bits

  void (*create)(Task22Record& record);
  void (*update)(Task22Record& record);
  void (*draw)(Task22Record& record);
  void (*remove)(Task22Record& record);
};
const ShotKindEntry& ShotKindOf(const Task22Record& record);

struct ShotModelEntry {
  s32 models[3];  ///< by the distance. The first one is always there
  Vec3 scale;
  f32 tipLength;  ///< from the middle to the tail, where the glow and the smoke are
  u32 glowModel, glowPart;
};
static_assert(sizeof(ShotModelEntry) == 36);
const ShotModelEntry& ShotModelOf(const Task22Record& record);

// The same in the title's data.

struct ShotKindRecord {
  s32 damage, strength;
  u32 words[11];  ///< numbers, and addresses of the title's routines
  u32 flags;
};
static_assert(sizeof(ShotKindRecord) == 56);
extern const Static<ShotKindRecord[kShotKindCount]> shotKindTable;

// What holds without a game.
ShotKindRecord ShotKindStandIn(int32_t kind);
std::span<const ShotModelEntry> ShotModelStandIns();  ///< rows with all kinds

// Where it is.

/// The stage's point that it moves along with.
int ShotStagePoint(const Task22Record& record);
void Task22RecInitFrame(Task22Record& record);
void Task22RecUpdateFrame(Task22Record& record);
void ShotUpdateMatrix(Task22Record& record);      ///< from where it is in its frame
void Task22RecUpdateWorld(Task22Record& record);  ///< the same for all that is told in the world

// How it moves. All but the first do the same with the world.
void Task22RecMoveStraight(Task22Record& record);
void Task22KindMoveStraight(Task22Record& record);
void Task22KindMoveRanged(Task22Record& record);
void Task22KindMoveBallistic(Task22Record& record);
void Task22KindSteerFlyer(Task22Record& record);
/// Mines open where they have come close to the player, or after their range. They stay there for a while.
void Task22KindSteerDeploy(Task22Record& record);
void Task22KindDeploy(Task22Record& record);

// How it is steered.

void Task22RecPlace(Task22Record& record);  ///< at its start
/// Finds out where it wants to go, and how fast it turns there.
void Task22RecSteer(Task22Record& record);
Vec3 Task22RecToFrame(const Task22Record& record, const Vec3& point);  ///< from the world
/// Steers it, turns it and goes on.
void ShotFollow(Task22Record& record);

// What it hits.

/// Whether it meets the scenery on the way of this update. The record keeps where, and what it is.
bool Task22RecCollide(Task22Record& record);
/// What is seen and heard there.
void Task22RecImpact(const Task22Record& record);

// What is seen of it.

void Task22RecDrawModel(Task22Record& record);
void Task22KindDrawUndeployed(Task22Record& record);
void Task22KindDrawSpinning(Task22Record& record);
/// A glow that is drawn out along the way.
void Task22KindDrawStreak(Task22Record& record);
void Task22KindDrawStreakFirst(Task22Record& record);  ///< the same from all distances

// What belongs to it.

void Task22KindInitFlyer(Task22Record& record);
void Task22KindInitPlacedDeploy(Task22Record& record);
void Task22KindInitDeploy(Task22Record& record);
void Task22KindInitTipOffset(Task22Record& record);
void Task22KindDestroyEffect(Task22Record& record);
void Task22KindDestroyLoop(Task22Record& record);
/// Takes the glow along. Returns where it is: at the tail.
Vec3 Task22RecUpdateGlow(Task22Record& record);
void Task22RecUpdateEffect(Task22Record& record);
void Task22RecSpawnMarker(Task22Record& record);  ///< for a mine that opens
/// Its effect is over: a shot that was kept for it makes room, another one flies on without.
void Task22RecEffectEnded(Task22Record* record);

}  // namespace title
