// What point chains look like: clouds, mostly.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

constexpr int32_t kPointChainKindCount = 8;

struct PointChainKind {
  f32 step;                ///< from one point to the next
  Vec2 largest, smallest;  ///< quads
  f32 lowest, highest;     ///< points
  f32 level;               ///< an alpha, as effects have it
  f32 nearFade;            ///< nearer to the camera they fade
  s32 points;              ///< at most 32
  u32 isRandom;            ///< otherwise all chains are alike
  f32 seed;
  u32 drawFlags;  ///< GeomStreamFlag bits
  s32 pictures;   ///< each point has one of them
  u32 unused56[2];
  Ptr<const s32> firstImages, secondImages;  ///< by the pictures; null: none
  u32 unused72[2];
};
static_assert(sizeof(PointChainKind) == 80);

inline const Static<Ptr<const PointChainKind>[kPointChainKindCount]> pointChainKinds { 0x82532484 };

}  // namespace title
