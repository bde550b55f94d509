#include "title/engine/animation/script_table.h"

#include "title/engine/core/guest.h"

namespace title {
namespace {

struct MotionScript {
  s32 motion;
  Ptr<const void> script;
};

constexpr int kMotionScripts = 3;
const Static<MotionScript[kMotionScripts]> motionScripts{0x825371F0};

}  // namespace

const void* TableLookupPair(int32_t motion) {
  if (motion < 0) return nullptr;
  for (const MotionScript& entry : motionScripts) {
    if (entry.motion < 0) break;  // ends the table early
    if (entry.motion == motion) return entry.script;
  }
  return nullptr;
}

}  // namespace title
