// The moving objects of the game: aircraft, ships, vehicles.
#pragma once

#include "title/vector.h"

namespace title {

struct Actor;

enum ActorParamFlag : uint32_t {
  kActorOnMenu = 0x80000000,  ///< its effects don't move with the stage
};

/// What an actor is told in each update.
struct ActorUpdateParams {
  f32 motionInputA, motionInputB;
  u32 paramFlags;  ///< ActorParamFlag bits
  s32 motionMode;
  f32 motionInputC, motionInputD;
  f32 speed, lift;
  f32 motionInputE;
  Matrix worldMatrix;
  Vec3 position, angles;
  Vec3 positionChange;
  Vec3 playerPosition;
  f32 extraScale;
  f32 frameFactor;
  Ptr<void> poseList;  ///< part slots; ends with a negative index
  s32 attachVariant;
  Vec3 aimPoint;
  f32 aimLevel;
  s32 launchKind, launchIndex;
  u32 words188[2];
  Vec3 beamEnd;
  Matrix matrix208;
  Vec3 basePoint;
};
static_assert(sizeof(ActorUpdateParams) == 284);

/// Kinds are 1 to 42. Null for another one, or without memory.
Actor* ActorCreate(int32_t kind, int32_t variantRow, int32_t variantColumn, int32_t detail, int32_t owner);
void ActorDestroy(Actor* actor);
void ActorUpdate(Actor* actor, const ActorUpdateParams& params);
/// Where the matrix stack places it.
void ActorDraw(Actor* actor, int32_t mode);

}  // namespace title
