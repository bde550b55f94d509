// What breaks off, bursts and flies away: objects that live by themselves. Each kind derives a struct, and is a row of
// the table in spawner.cpp, with its functions:
//
//   struct MineField : SpawnObject {
//     Ptr<DisplayObject> parts[kParts];
//   };
//   const SpawnKind kMineField{BurstKindInit, BurstKindUpdate, nullptr, SpawnReleaseSlots4, MineFieldMove};
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/world/display_object.h"

namespace title {

enum BurstKind : int32_t {
  kBurstCarried = 1,  ///< with what it happens to
  kBurstOfHit = 3,
  kBurstNearCamera = 4,
  kBurstInAir = 5,
  kBurstOfCore = 6,
  kBurstSmall = 7,
  kBurstOfBeamShip = 8,
  kBurstOnGround = 9,
  kBurstOfBeamShipOnWater = 10,
  kBurstOnWater = 11,  ///< and where mines are launched
  kBurstOfTurret = 15,
  kBurstOfLeader = 16,
  kBurstOfPlayer = 17,
  kBurstOfOpenMine = 18,
};

struct SpawnObject : DisplayObject {
  static constexpr ObjectType kType = kObjectSpawned;

  u32 hasMatrix;
  Big<BurstKind> kind;
  s32 argument;  ///< mostly whose stage points it drifts by; -1: those of the current stage
  Vec3 position;
  Vec3 direction;  ///< free for the kind once it has started
  Matrix matrix;   ///< of what carries it
};
static_assert(sizeof(SpawnObject) == 132);

struct SpawnMove;

/// The functions of a kind. Its own struct may stand in place of SpawnObject. Those left out do nothing.
struct SpawnKind {
  Fn<bool(SpawnObject* object)> init;  ///< false: there won't be an object, and nothing else is called
  Fn<void(DisplayObject* object)> update;
  Fn<void(DisplayObject* object)> draw;
  Fn<void(DisplayObject* object)> release;
  Fn<void(SpawnObject* object, const SpawnMove& move)> move = nullptr;  ///< for kinds that their owner moves
};

struct SpawnParams {
  Vec3 position{}, direction{};
  std::optional<Matrix> matrix;  ///< of what carries it
  int32_t argument = -1;
};
/// Null for a kind that doesn't exist, or without room.
DisplayObject* SpawnCreateWithMatrix(BurstKind kind, const SpawnParams& params);
inline DisplayObject* SpawnCreate(BurstKind kind, const Vec3& position, const Vec3& direction, int32_t argument = -1) {
  return SpawnCreateWithMatrix(kind, {.position = position, .direction = direction, .argument = argument});
}

/// For kinds that their owner moves; others stay as they are. So does what is left out.
enum class SpawnFade : uint8_t { Stays, Slowly, Quickly };
struct SpawnMove {
  std::optional<Vec3> position, direction;
  std::optional<Matrix> matrix;
  std::optional<SpawnFade> fade;
};
void ObjectSetParams(DisplayObject* object, const SpawnMove& move);

/// The size of explosions without pieces. The game sets it when a stage begins.
inline float quietExplosionSize = 1;

}  // namespace title
