// All shots that fly, those of the players and those of their enemies. There is room for 512. What their kinds are like
// stands in shot_kinds.cpp.
//
//   Task22Spawn({.kind = kShotMissile, .classes = kFirstPlayerShot | kMissileShot, .position = muzzle,
//                .direction = ahead});
#pragma once

#include "title/engine/math/shapes.h"

namespace title {

struct DisplayObject;
struct SndRequest;

/// Task 22.
void Task22Create(uint32_t runMode);

enum ShotKind : int32_t {
  // Shots of players.
  kShotGun = 0,
  kShotGunFlownThrough = 1,  ///< on stages that the player flies through
  kShotMissile = 2,

  // Shots of their enemies.
  kShotMount = 3,
  kShotTurret = 4,
  kShotTracker = 5,
  kShotEnemyMissile = 6,
  kShotShipMissile = 8,
  kShotBatteryMissile = 9,
  kShotMine = 10,
  kShotPlacedMine = 11,
  kShotShell = 12,

  // Shots in scenes.
  kShotSceneFire = 13,
  kShotSceneGun = 14,
  kShotKindCount = 15,
};

enum ShotKindFlag : uint32_t {
  kShotIsBullet = 0x1,
  kShotIsMissile = 0x2,  ///< of a player
  kShotIsSteered = 0x4,
  kShotIsMine = 0x20,
  kShotStays = 0x40,  ///< after it has hit, as mines do
};

/// Kind numbers without a kind count as the nearest one.
uint32_t Task22GetKindWord52(int32_t kind);  ///< ShotKindFlag bits
int32_t Task22GetKindWord0(int32_t kind);    ///< damage

enum ShotFlag : uint32_t {
  kShotCanHit = 0x40000000,
  kShotMeetsScenery = 0x20000000,
  kShotIsBeam = 0x00800000,
  kShotGlowsByPlayer = 0x00400000,

  // How the player fired it, for his score.
  kShotInSpecialMode = 0x04000000,
  kShotInSalvo = 0x02000000,
  kShotInRoll = 0x01000000,
};

enum ShotClass : uint32_t {
  kFirstPlayerShot = 0x1,
  kSecondPlayerShot = 0x2,
  kPlayerShot = kFirstPlayerShot | kSecondPlayerShot,
  kMissileShot = 0x4,  ///< or a mine or shell
  kBulletShot = 0x8,
  kEnemyShot = 0x10,
};

/// What it moves along with.
enum class ShotFrame : int32_t {
  World,
  View,
  Player,
  Scenery,
  PlayerLoosely,  ///< by the stage's points
  Stage,
};

constexpr int32_t kNoTarget = -1, kPlayerTarget = -2;

struct Task22SpawnParams {
  u32 flags = kShotCanHit | kShotMeetsScenery;  ///< ShotFlag bits
  s32 frame = 0;                                ///< ShotFrame
  s32 player = -1;                              ///< -1: the current one
  s32 source = 0;                               ///< the id of the entry that fires it
  s32 kind = 0;                                 ///< ShotKind
  u32 classes = 0;                              ///< ShotClass bits
  Vec3 position{}, direction{};                 ///< in the world
  f32 lifetime = 0;                             ///< frames; 0: no limit
  s32 target = kNoTarget;                       ///< the id of an entry, or kPlayerTarget
  f32 targetSnap = 0;                           ///< how well it follows its target, 0 to 1
  f32 depthSlack = 0;                           ///< and how far behind it
  f32 range = 0;                                ///< of mines: where they open
  f32 openSize = 0;                             ///< and how large they become
  s32 side = -1;                                ///< to which steered shots start; -1: left, 1: right
  s32 modelRow = 0;
  f32 scatter = 0;                      ///< 1: they fly anywhere
  f32 followSide = 1, followAhead = 1;  ///< for ShotFrame::PlayerLoosely
  Ptr<SndRequest> sound = nullptr;      ///< becomes the shot's own
};

enum ShotStateFlag : uint32_t {
  kShotInUse = 0x80000000,
  kShotIsNew = 0x40000000,
  kShotEnds = 0x04000000,     ///< in the next update
  kShotLingers = 0x02000000,  ///< its record stays as long as its effect
  kShotIsHeld = 0x01000000,   ///< only its effect is left
  kShotPassed = 0x00800000,   ///< has been heard
  kShotIsOpen = 0x00400000,
};

enum ShotHit : uint32_t {
  kHitPlayer = 0x1,
  kHitEntry = 0x4,
  kHitScenery = 0x8,
  kHitAndGoesOn = 0x10,
};

struct Task22Record : Task22SpawnParams {
  u32 state;  ///< ShotStateFlag bits
  s32 damage;
  s32 strength;  ///< 0 or below: it ends
  f32 size;
  f32 reach;  ///< of a beam: its length
  f32 acceleration, speed, travelled, topSpeed;

  // In its frame.
  Vec3 localPosition, previousPosition, localDirection;
  Vec3 accelerationVector, velocity;
  Vec3 angles;
  f32 spin;
  Vec3 targetPoint;
  f32 startDirectionZ;
  Matrix localMatrix;
  Matrix frameMatrix, frameInverse;  ///< to the world, and back

  Vec3 worldPosition, previousWorldPosition;
  Vec3 worldStart;  ///< where this update's movement began
  Vec3 worldAngles, worldDirection;

  // How it is steered.
  Vec3 steerPosition;
  f32 steerRate;
  Vec3 entryStart;
  f32 entryEnd, rampEnd;  ///< ages
  Vec2 driftOffset, driftVelocity;
  f32 driftGain;
  f32 turnTimer, openAge;

  Ptr<Task22Record> next, previous;  ///< next: the one fired before it
  f32 step;                          ///< frames that this update counts for
  f32 age;
  s32 updateCount;

  u32 hitsNow, hits;  ///< ShotHit bits, of this update and all
  bool meetsScenery;  ///< on its way; a beam before it has come there
  Vec3 hitPoint, hitNormal;
  u32 hitSurface;  ///< Surface bits

  s32 detailLevel;  ///< -1: it isn't seen
  Ptr<DisplayObject> effect, glow, marker;
  f32 tipOffset;
  Ptr<SndRequest> loopSound;
};

/// Null without room, and without the task.
Task22Record* Task22Spawn(const Task22SpawnParams& params);

/// The newest shot of one of these classes, and the next older one. Null: there are no more.
Task22Record* Task22FindRootByMask(uint32_t classes);
Task22Record* Task22FindChildByMask(const Task22Record& record, uint32_t classes);

void Task22RecordSetFlags(Task22Record& record, uint32_t hits);
bool Task22HitTest(Task22Record& record, const Sphere& sphere);
/// Whether it has hit a mesh of the collision on its way.
bool Task22RecSegmentHit(Task22Record& record, int32_t mesh);
void Task22RemoveAll();

// While the special mode slows the world down: frames that one counts for. 1 without the task.
float Task22SetGetPlayerTimeScale();  ///< for the players' shots
float Task22SetGetFloat();            ///< for those of their enemies
/// How much more damage enemies do.
float Task22SetGetDamageScale();

}  // namespace title
