/*
 * Finds a motion's script in a small table and reads it in two parts: the settings at once, the
 * events as their frames are reached. Start() clears what the last motion left, reads the settings
 * and leaves next_ at the first event; RunEvents() then moves next_ past whatever is due. It
 * doesn't go back, so a motion that starts over needs Start() again.
 */
#include "title/engine/animation/motion_script.h"

#include "title/engine/found/data_check.h"
#include "title/engine/math/angle.h"

namespace title {
namespace {

const Constant<float> kHundredth{0x820023C0, 0.01f};

struct ScriptOfMotion {
  s32 motion;  ///< below 0: the table ends early
  Ptr<const s32> script;
};
const Static<ScriptOfMotion[3]> scripts{0x825371F0};

const DataCheck kCheck{[] {
  constexpr int kLeast = 8;
  for (const ScriptOfMotion& entry : scripts) KeepRecords(entry.script, kLeast);
}};

/// Null when the motion has none.
const s32* TableLookupPair(int32_t motion) {
  if (motion < 0) return nullptr;
  for (const ScriptOfMotion& entry : scripts) {
    if (entry.motion < 0) break;
    if (entry.motion == motion) return entry.script;
  }
  return nullptr;
}

}  // namespace

void MotionScript::Start(int32_t motion) {
  // The last argument outlives a restart. RunEvents() clears it, but only when the motion has
  // events.
  const int32_t lastArgument = argument;
  *this = {};
  argument = lastArgument;
  if (const s32* const script = TableLookupPair(motion)) ReadSettings(script);
}

void MotionScript::ReadSettings(const s32* script) {
  for (;; script += 2) {
    const int32_t number = script[1];
    switch (+script[0]) {
      case kMotionState:
        state = number;
        break;
      case kMotionFactor:
        factor = float(number) * kHundredth;
        break;
      case kMotionValue:
        value = number;
        break;
      case kMotionAngle:
        angle = float(number) * kRadiansPerDegree;
        break;
      case kMotionEndFrame:
        if (number >= 0) endFrame = float(number);
        break;
      case kMotionEvents:
        // kMotionEvents has no value of its own, so the first event follows it directly.
        next_ = script + 1;
        return;
      default:
        return;
    }
  }
}

void MotionScript::RunEvents(float frame) {
  if (!next_) return;
  events = 0;
  argument = -1;
  // Takes all that is due, so a step over several frames loses no event. Of several arguments the
  // last one stays.
  while (float(next_[1]) <= frame) {
    const uint32_t event = next_[0];
    // next_ stays at this entry, so later calls stop here too.
    if (event > kLastMotionEvent) break;
    const bool hasArgument = event >= kFirstEventWithArgument && event <= kLastEventWithArgument;
    const int32_t given = hasArgument ? +next_[2] : 0;
    switch (event) {
      case kEventStateOn:
        state |= kMotionStateEvent;
        break;
      case kEventStateOff:
        state &= ~kMotionStateEvent;
        break;
      case kEventArgument:
        argument = given;
        break;
      case kEventBitsOn:
        bits |= given;
        break;
      case kEventBitsOff:
        bits &= ~given;
        break;
      default:
        break;
    }
    events |= 1u << event;
    next_ += hasArgument ? 3 : 2;
  }
}

}  // namespace title
