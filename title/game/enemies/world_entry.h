// Everything that a stage has placed and the player can meet: enemies, ships, guns, barriers.
#pragma once

#include "title/engine/lighting/lights.h"
#include "title/engine/math/vector.h"
#include "title/engine/world/motion.h"

namespace title {

struct Actor;
struct DisplayObject;
struct EntryScriptRecord;
struct MarkerPointDef;
struct SndRequest;
struct SpriteAnim;
struct StageKindEntry;
struct StagePlacement;
struct Task22Record;
struct Task9Marker;

enum EntryFlag : uint32_t {
  kEntryLive = 0x80000000,
  kEntryActive = 0x40000000,   ///< its delay is over
  kEntryRemoved = 0x20000000,  ///< at the end of this update
  kEntryHasMatrix = 0x10000000,

  // Aiming.
  kEntryAimedAt = 0x08000000,
  kEntryFullyLocked = 0x04000000,
  kEntryUntargetable = 0x00020000,
  kEntryMarked = 0x00000008,          ///< shows the mark of an event's target
  kEntryMarkedStrongly = 0x00000004,  ///< the other one

  // Its path.
  kEntryMoves = 0x01000000,
  kEntryPathHeld = 0x00000100,       ///< it stands where it is
  kEntryStageRelative = 0x00800000,  ///< moves from its base position only
  kEntryFixedPath = 0x00400000,      ///< its path isn't turned and scaled
  kEntryLoops = 0x00200000,
  kEntryNoDrift = 0x00100000,
  kEntryGrows = 0x00000010,  ///< with its distance

  // What it counts for.
  kEntryOptional = 0x02000000,  ///< the stage can end without it
  kEntryStays = 0x00040000,     ///< the stage can end while it is there
  kEntryInWorld = 0x00010000,   ///< keeps its speed when the player changes his
  kEntryHeld = 0x00008000,      ///< until an event wakes it
  kEntryMinor = 0x00000400,     ///< isn't marked, and missiles do no more than the gun
  kEntryOfMinor = 0x00000001,   ///< its partner gives no credit

  // What it does, and what happens to it.
  kEntryHasActor = 0x00080000,  ///< and can be hit
  kEntryHit = 0x00004000,
  kEntryExploded = 0x00002000,  ///< was caught in an explosion
  kEntryArmed = 0x00001000,     ///< its guns or its barrier are on
  kEntryVolleys = 0x00000800,
  kEntryTouched = 0x00000200,  ///< by the player
  kEntryAimsAtPlayer = 0x00000080,
  kEntryFired = 0x00000040,
  kEntryCeasesFire = 0x00000020,
  kEntrySwitched = 0x00000002,  ///< acts on the entry that it is linked to
};

enum EntryFlag2 : uint32_t {
  kEntryMarkLit = 0x80000000,       ///< in the special mode
  kEntryNeverPasses = 0x40000000,   ///< it stays when it is behind the camera
  kEntryEndedByEvent = 0x20000000,  ///< and gives no credit
};

/// What a pursuer is about to do.
enum PursuerFlag : uint32_t {
  kPursuerReady = 0x80000000,
  kPursuerLeaves = 0x40000000,  ///< flies past the player, then turns away
  kPursuerOvershoots = 0x20000000,
  kPursuerFallsBack = 0x10000000,
  kPursuerGivesUp = 0x08000000,
  kPursuerTurns = 0x04000000,  ///< away
  kPursuerGone = 0x02000000,
  kPursuerHeld = 0x01000000,
  kPursuerSecond = 0x00800000,  ///< of kind 30 or 31
  kPursuerBlends = 0x00400000,  ///< comes into its place
  kPursuerStageOver = 0x00200000,
  kPursuerPlacedAgain = 0x00100000,
};

struct StageEntryBlock {
  u32 flags;          ///< PursuerFlag bits
  Vec3 lead;          ///< what `playerOffset` follows
  Vec3 playerOffset;  ///< from the player, `depthOffset` not included
  Vec3 angles;
  f32 swayPhase, sway;
  f32 roll;
  f32 swayAmplitude, swayRate;
  f32 age, messageAge;
  f32 entryDelay;
  f32 depthOffset, depthRate;
  f32 turnTarget, turnAngle;
  f32 releaseDrift, releaseLift;
  f32 followGain;
  Vec3 tilt;
  f32 fireTimer;
  f32 sideCorrection;
  f32 leaveDepth;
  f32 followScale;
  f32 blendTimer;
  s32 messageCount;
};
static_assert(sizeof(StageEntryBlock) == 136);

struct StageWorldEntry {
  u32 flags;   ///< EntryFlag bits
  u32 flags2;  ///< EntryFlag2 bits
  Vec3 position;
  Vec3 velocity;  ///< the last step along its path
  Vec3 angles;
  Matrix matrix;
  Vec3 placedAt;
  Vec3 projected;  ///< on the screen; z is the depth, below 0 in front of the camera
  f32 projectedScale;
  Vec3 basePosition;

  Ptr<const StagePlacement> placement;
  u32 placementFlags;  ///< PlacementFlag bits
  s32 kind;
  f32 delay;        ///< frames until it becomes active
  f32 appearTimer;  ///< frames until it has grown to its size and starts along its path
  f32 timeStep;     ///< frames that this frame counts for
  s32 remaining;    ///< durability left
  s32 frameDamage, damageTotal, tallyDamage;
  Ptr<const StageKindEntry> kindEntry;
  Ptr<const EntryScriptRecord> script;  ///< the next command
  Ptr<const MarkerPointDef> markerPoints;
  s32 childMode;           ///< ChildMode
  s32 linkId, linkTarget;  ///< 0: none. Of a carried entry the target is its carrier's id
  f32 hitRadius;
  Vec3 viewCenter;
  f32 viewRadius;
  s32 markerTime;  ///< frames
  s32 pointIndex;  ///< the marker point aimed at; -1: its position
  s32 id;          ///< the same whenever its stage is played
  Ptr<Task9Marker> marker;
  s32 lockLimit, lockCount;  ///< missiles on their way to it

  MotionCursor motion;
  Vec3 pathBase, pathStart;
  f32 motionRate, motionScale;
  f32 pitchOffset, yawOffset;
  Vec3 offset;
  Matrix pathFrame;
  Vec3 drift;  ///< how far the stage has carried it
  f32 motionTime;
  f32 pitch, yaw;  ///< of the path's frame
  f32 scriptTime, scriptDelay;
  Vec3 push;  ///< how far the player has shoved it

  Ptr<Actor> actor;
  s32 detailLevel;
  f32 scale;
  s32 volleyCursor, mountCursor;  ///< the launch points used last
  f32 aimPitch, aimYaw;
  f32 unused456;
  f32 aimPitchOffset, aimYawOffset;
  Vec3 pairVector;  ///< to its partner
  s32 shotVariant;
  f32 fireTimer;
  u32 unused488;
  f32 volleyTimer;
  f32 fireRange;
  f32 playerDistance;

  s32 killer;  ///< player; -1: none
  Ptr<Task22Record> lastShot;
  s32 lastShotKind;
  Vec3 lastHitPoint;
  s32 launchKind, launchIndex;  ///< what its actor shows as fired

  StageEntryBlock pursuer;
  Vec3 pathOrigin;

  // Carriers, and what they carry.
  s32 childCount;                    ///< that it still has
  Ptr<StageWorldEntry> linkedChild;  ///< that it releases next
  s32 childIndex;                    ///< of a carrier: how many it has released
  s32 childTimer;
  Ptr<DisplayObject> trail;
  Vec4 quadColor;
  Vec2 quadSize[2];
  f32 quadAngle[2];
  Matrix releaseMatrix, releaseInverse;

  s32 light;  ///< or kNoLight
  Ptr<SndRequest> sndLoopA, sndLoopB;
  f32 itemValue;
  Ptr<SpriteAnim> markerA, markerB;
  u8 markerVisible;
  alignas(4) Ptr<SpriteAnim> specialMarker;
  Ptr<SpriteAnim> spriteC, spriteD;

  // A released entry has no path, but its own movement.
  Vec3& ChildVelocity() { return pathBase; }
  Vec3& ChildPosition() { return pathStart; }
};
static_assert(sizeof(StageWorldEntry) == 912);

/// What a carried entry does.
enum ChildMode : int32_t { kChildFollows = 0, kChildWaits = 2, kChildReleased = 3 };

}  // namespace title
