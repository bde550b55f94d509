// The sets of objects that stages are made of, by their numbers. The first 38 belong to the stages.
#pragma once

#include "title/guest.h"

namespace title {

constexpr int32_t kNoBank = -1;

struct StageObjSetEntry {
  s32 parameters;  ///< -1 and -2: those of the two transitions
  Ptr<const void> data;
  u32 reserved;
  s32 banks[3];  ///< resource banks, or kNoBank
  Fn<void(void* slot)> setUp;
};
static_assert(sizeof(StageObjSetEntry) == 28);

extern const Static<StageObjSetEntry[40]> stageObjSets;

}  // namespace title
