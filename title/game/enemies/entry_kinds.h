// What the kinds of stage objects are like.
#pragma once

#include "title/engine/effects/spawner.h"
#include "title/engine/math/vector.h"
#include "title/engine/sound/sounds.h"
#include "title/engine/world/stage_place.h"

namespace title {

/// What an entry is.
enum EntryKind : int32_t {
  kNobody = 0,
  kScout = 1,   ///< comes in swarms, and does nothing but that
  kLancer = 2,  ///< carries a single missile
  kHelicopter = 3,
  kMinelayer = 4,  ///< a slow airship
  kCarrier = 5,    ///< drops flares, and can't be marked before they are gone
  kTransport = 6,  ///< slow and large, worth a detour
  kRacer = 7,      ///< escorts transports
  kAce = 8,        ///< comes back in the next stage
  kCourier = 9,    ///< flees, with what he has found out
  kDrone = 10,
  kSentinel = 21,     ///< hovers, with a beam to one side
  kEscort = 35,       ///< one of three
  kHunter = 11,       ///< stays behind the player, and fires past him
  kInterceptor = 12,  ///< faster than a drone, with guns and missiles
  kBomber = 13,       ///< guns and mines, and much to shoot at
  kRam = 30,          ///< a large missile that catches up with those who brake
  kFlare = 34,        ///< what carriers drop

  // They stand where they are.
  kPatrolBoat = 14,
  kGunTower = 15,
  kBalloonGun = 16,
  kWarship = 17,      ///< fires missiles
  kMissileShip = 18,  ///< launches straight up
  kLightTower = 19,   ///< searches the sea
  kFlagship = 20,     ///< leads a convoy
  kCliffGun = 25,
  kMissileTower = 26,
  kRiverGun = 27,   ///< a tower of twice the size
  kStreetGun = 31,  ///< doesn't turn: who stays out of its line is safe

  // Beams between two posts, which can't be destroyed.
  kBarrier = 22,
  kStrongBarrier = 23,
  kChannelLight = 24,  ///< harmless: shows where the banks are
  kAlarmLamp = 29,     ///< lights up when the player has been found

  // A large one, in parts.
  kSkyCruiser = 32,
  kCruiserReactor = 33,
  kCruiserGun = 28,
};

/// How an entry fights by itself.
enum class AttackKind : uint8_t {
  None,
  Tracks,  ///< with a gun that follows the player
  Ahead,   ///< with the guns in its wings and its nose
  Guns,    ///< that turn
  Battery,
  Beam,
  Barrier,
};

struct EntryTraits {
  AttackKind attack = AttackKind::Ahead;
  BurstKind burst = kBurstInAir;  ///< kBurstOnGround: also on water, and in the air when it is high above both
  Sound engine = kNoSound;
  bool isHeardFromAfar = false;
  bool isArmed = false;  ///< from the beginning
  bool isBarrier = false;
  bool isRam = false;  ///< among pursuers
};
const EntryTraits& EntryTraitsOf(int32_t kind);

/// A point that the player can aim at, in the space of the entry. Key -1 ends the list.
struct MarkerPointDef {
  s32 key;
  Vec3 position;
  f32 radius;
};

/// How an entry releases those that it carries.
struct CarryParams {
  f32 delay;  ///< seconds
  s32 batch;  ///< entries at a time
  s32 count;  ///< of them all
};
static_assert(sizeof(MarkerPointDef) == 20 && sizeof(CarryParams) == 12);

/// The two lights of what they release. The steps are those of a frame.
struct ReleaseQuad {
  f32 size;
  f32 sizeStep, angleStep;
};
inline const Static<ReleaseQuad[2]> releaseQuads{0x825361D4};
inline const Static<s32[2]> releasePictures{0x8201A0A4};  ///< of the scene's pictures

enum StageKindFlag : uint32_t {
  kKindGrows = 0x1,     ///< with its distance
  kKindPassesBy = 0x2,  ///< silently; it is gone once it is behind the camera
  kKindIsHalf = 0x4,    ///< of a linked pair
};

struct StageKindEntry {
  s32 actorKind;
  u32 durability;
  u32 score;
  u32 flags;  ///< StageKindFlag bits
  Ptr<const CarryParams> carry;
  Ptr<const MarkerPointDef> markerPoints;
};
static_assert(sizeof(StageKindEntry) == 24);

extern const Static<StageKindEntry[37]> stageEntryKinds;

/// Kinds below 0 are like 0; those above 35 share an entry.
const StageKindEntry& StageTableGetEntry(int32_t kind);
inline bool StageTableTestFlags(int32_t kind, uint32_t flags) { return StageTableGetEntry(kind).flags & flags; }

/// By how much things grow with their distance. The distances of a stage rise.
struct StageDistanceFactor {
  f32 distance, factor;
};
constexpr int kDistanceFactors = 10;
extern const Static<Ptr<const StageDistanceFactor>[kStageCount]> stageDistanceFactors;
/// Point 0 to 9 of the current stage; null when it has none.
const StageDistanceFactor* StageListGetEntry(int32_t point);

/// One step from a value towards another: by a share of the way, but no less than `least` and no more than `most`. 0:
/// no such limit.
float StageStepToward(float current, float target, float share, float least, float most);

}  // namespace title
