// The sets of programs that the title's data describe.
//
// A program's name is that of its archive member. Behind the first slash it has a digit for each switch of its set, and
// ends with its kind: "glass/0120.fp" draws "glass" when the second switch is 1 and the third one 2.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

/// Switches count up to these limits, one for each switch of the set.
struct ProgramVariantDesc {
  s32 id;
  Ptr<const s32> vertexLimits, fragmentLimits;
  s32 vertexCount, fragmentCount;
  Ptr<const Ptr<const char>> vertexNames, fragmentNames;
  Ptr<const u8> vertexExists, fragmentExists;  ///< 0: nothing is drawn with the switches that this name stands for
};
static_assert(sizeof(ProgramVariantDesc) == 36);

struct ResourceSetDesc {
  Ptr<const char> name;
  u32 unused4;
  s32 variantCount;
  Ptr<const ProgramVariantDesc> variants;
  s32 switchCount;
  Ptr<const s32> switches;  ///< ProgramSwitch numbers
};
static_assert(sizeof(ResourceSetDesc) == 24);

/// Names a set that chooses among its variants. All others always draw with their first one.
struct ResourceSetHandler {
  Ptr<const char> set;  ///< null ends the table
  u32 unused4;
};

extern const Static<ResourceSetDesc[6]> resourceSetDescs;  ///< without a set at the first place
extern const Static<ResourceSetHandler[6]> resourceSetHandlers;

}  // namespace title
