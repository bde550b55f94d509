// Lights of shots, explosions and fires. Whoever wants one asks for it in each frame; it goes out when nobody does.
//
// The pool serves several places at once, each with lights of its own, so that every place has the lights that matter
// most there.
#pragma once

#include "title/engine/lighting/lights.h"
#include "title/engine/math/vector.h"

namespace title {

struct PoolLightKind {
  s32 count;  ///< for each place
  s32 priority;
  s32 fadeFrames;
};
struct LightPlace {
  f32 extraRange;  ///< lights are kept that far beyond their own range
  s32 kindCount;
  s32 kinds[3];
};

constexpr int kPoolLightKinds = 3, kLightPlaces = 14;
extern const Static<PoolLightKind[kPoolLightKinds]> poolLightKinds;
extern const Static<LightParams[kPoolLightKinds]> poolLights;
extern const Static<LightPlace[kLightPlaces]> lightPlaces;

void LtetCreate();

/// Asks for a light of a kind.
void LtetWalk(int kind, const Vec3& position);
/// The n-th light at a place, the most important first; kNoLight: no more. Place 0 is the player's.
int LtetGetEntryWord(int place, int n);
void LtetSetGroupPos(int place, const Vec3& position);

}  // namespace title
