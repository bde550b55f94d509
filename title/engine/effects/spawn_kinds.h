// The kinds of objects that burst and fly away, for the table in spawner.cpp, and what the title's data tell of them.
#pragma once

#include "title/engine/effects/spawner.h"

namespace title {

// Explosions in the air, with pieces that fly away; explosions without; small ones that stay before the camera.
extern const SpawnKind kExplosion, kCarriedExplosion, kQuietExplosion, kNearExplosion;
/// Fire, sparks and smoke fly out to all sides, some as burning pieces.
extern const SpawnKind kScatterBurst;
extern const SpawnKind kDebrisBurst;  ///< goes on for some time, around the place
extern const SpawnKind kGroundBurst;  ///< upwards
extern const SpawnKind kJumpBurst;    ///< several, one above the other
extern const SpawnKind kModelBurst;   ///< a model among the fire
extern const SpawnKind kTwinBurst;    ///< smoke and sparks in thrusts
extern const SpawnKind kMineField;    ///< of an open mine

/// Chosen at random.
struct Range {
  f32 low, high;
};

/// What most kinds read. Times are in frames.
struct SpawnKindParams {
  u32 unused0[3];
  Vec3 pieceSpeeds;  ///< of burning pieces, along each axis
  f32 drag, gravity;
  f32 scale;  ///< of all sizes and speeds
  s32 fanCount;
  Range fanSpeeds;
  s32 sprayCount;
  Range spraySpeeds;
  s32 streakCount;
  Range streakLengths;
  s32 ringCount;
  Range ringSpeeds;
  f32 ringRadius;
  // Emitters fly on along the fan, and leave more behind.
  Range emitterSpeeds, emitterSpeedFactors;
  f32 emitterStart, emitterStep;
  f32 emissionStart, emissionEnd;
  f32 emitterJitter;  ///< radians to each side
  f32 emissionSpeed;
  s32 pieceCount;
  s32 colors;  ///< below 0: the other row of effects
};
static_assert(sizeof(SpawnKindParams) == 136);

/// A model in a ball of fire.
struct ModelBurstParams {
  u32 unused0[8];
  f32 scale;
  u32 model;
  Vec3 modelScale;
  Vec2 fireSize, flashSize;
};
static_assert(sizeof(ModelBurstParams) == 68);

/// What is thrust out at once.
struct Thrust {
  f32 time;  ///< from then on; below 0: there are no more
  s32 count;
  Range placeFactors, directionFactors;
  Range sizes;
};
static_assert(sizeof(Thrust) == 32);
struct TwinBurstParams {
  Ptr<const Thrust> smoke, sparks;
};

constexpr int32_t kSpawnKinds = 19;
/// Some kinds have records of their own.
inline const Static<Ptr<void>[kSpawnKinds]> spawnKindParams { 0x82532C58 };
template <class Params = SpawnKindParams>
const Params& SpawnParamsOf(const SpawnObject& object) {
  return *static_cast<const Params*>(spawnKindParams[object.kind].get());
}

/// For kinds that read no more of their record. It makes sense whatever else the record holds.
struct SpawnMeasure {
  float scale = 1, gravity = 0;
};
SpawnMeasure SpawnMeasureOf(const SpawnObject& object);

}  // namespace title
