// The kinds of objects that burst and fly away, for the table in spawner.cpp, and what the title's data tell of them.
#pragma once

#include "title/spawn/spawner.h"

namespace title {

// Explosions in the air, with pieces that fly away; explosions without; small ones that stay before the camera.
extern const SpawnKind kExplosion, kCarriedExplosion, kQuietExplosion, kNearExplosion;
extern const SpawnKind kAnyBurst;

struct SpeedRange {
  f32 low, high;
};

/// What most kinds read. Times are in frames.
struct SpawnKindParams {
  u32 unused0[3];
  Vec3 pieceSpeeds;  ///< of burning pieces, along each axis
  f32 drag, gravity;
  f32 scale;  ///< of all sizes and speeds
  s32 fanCount;
  SpeedRange fanSpeeds;
  s32 sprayCount;
  SpeedRange spraySpeeds;
  s32 streakCount;
  SpeedRange streakLengths;
  s32 ringCount;
  SpeedRange ringSpeeds;
  f32 ringRadius;
  // Emitters fly on along the fan, and leave more behind.
  SpeedRange emitterSpeeds, emitterSpeedFactors;
  f32 emitterStart, emitterStep;
  f32 emissionStart, emissionEnd;
  f32 emitterJitter;  ///< radians to each side
  f32 emissionSpeed;
  s32 pieceCount;
  s32 colours;  ///< below 0: the other row of effects
};
static_assert(sizeof(SpawnKindParams) == 136);

constexpr int32_t kSpawnKinds = 19;
/// Some kinds have records of their own.
inline const Static<Ptr<void>[kSpawnKinds]> spawnKindParams { 0x82532C58 };
template <class Params = SpawnKindParams>
const Params& SpawnParamsOf(const SpawnObject& object) {
  return *static_cast<const Params*>(spawnKindParams[object.kind].get());
}

}  // namespace title
