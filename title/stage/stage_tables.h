// What the kinds of stage objects are like.
#pragma once

#include "title/guest.h"

namespace title {

struct CarryParams;
struct MarkerPointDef;

struct StageKindEntry {
  s32 actorKind;
  u32 durability;
  u32 score;
  u32 flags;
  Ptr<CarryParams> carry;
  Ptr<MarkerPointDef> markerPoints;
};
static_assert(sizeof(StageKindEntry) == 24);

/// Kinds below 0 are like 0; those above 35 share an entry.
const StageKindEntry& StageTableGetEntry(int32_t kind);

}  // namespace title
