// The kinds of effects as the title's image holds them. No address leads there.
#pragma once

#include "title/engine/effects/effect_records.h"

namespace title {

struct EffectKindRecord {
  u32 flags;
  // What the routines of the title's own kinds decide. Others say it here.
  u32 mark;  ///< kHasTraits, or something else
  u32 traits;
  f32 jitter;
  u32 unused16[4];
  f32 lifetime;
  f32 drag;
  u32 unused40[2];
  f32 spread[2];
  u32 drawFlags;    ///< GeomStreamFlag bits
  u32 pictures[2];  ///< when there are no lists of them
  f32 emissionTime;
  u32 layer;  ///< in its last byte
  s32 pictureCount;
  f32 pictureRate;
  u32 pictureOrder;
  Ptr<const u32> pictureLists[2];
  u32 others[61];  ///< by the kind's style
};
static_assert(sizeof(EffectKindRecord) == 340);

/// Addresses of routines. Kinds of one style have the same update.
struct EffectRoutines {
  u32 create, update, drawSorted, draw, unused16, feed;
};
static_assert(sizeof(EffectRoutines) == 24);

/// All but its lists of pictures.
void EffectKindWrite(const EffectKindParams& kind, EffectKindRecord& record);
/// The style is one of those of `EffectKindParams::style`.
EffectKindParams EffectKindRead(const EffectKindRecord& record, size_t style);

/// What the game shows while no image is loaded.
const EffectKindParams& EffectStandIn(int32_t kind);

}  // namespace title
