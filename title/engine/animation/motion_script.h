// What a motion says besides how the joints move: settings, and events at some of its frames.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/core/guest.h"

namespace title {

/// Settings lead a script, each with a value, up to one of the two that end them.
enum MotionSetting : int32_t {
  kMotionHasNoEvents = -1,  ///< the script ends
  kMotionState,
  kMotionFactor,  ///< in hundredths
  kMotionValue,
  kMotionAngle,  ///< in degrees
  kMotionEndFrame,
  kMotionEvents,  ///< the events follow
};

/// Each with its frame, in their order. The others only say that they happen.
enum MotionEvent : uint32_t {
  kEventStateOn = 4,
  kEventStateOff = 5,
  kFirstEventWithArgument = 6,
  kEventArgument = 8,
  kEventBitsOn = 9,
  kEventBitsOff = 10,
  kLastEventWithArgument = 10,
  kLastMotionEvent = 12,  ///< whatever is above ends the script
};

constexpr uint32_t kMotionStateEvent = 0x20;  ///< the bit of `state` that events turn on and off

class MotionScript {
 public:
  /// The motion starts, or starts again.
  void Start(int32_t motion);
  /// Lets happen what is due at this frame of the motion.
  void RunEvents(float frame);

  uint32_t events = 0;    ///< of the last update: 1 << MotionEvent
  int32_t argument = -1;  ///< of the last kEventArgument among them; -1: there was none
  uint32_t bits = 0;
  uint32_t state = 0;
  int32_t value = -1;  ///< -1: none
  float angle = 0, factor = 0;
  std::optional<float> endFrame;

 private:
  void ReadSettings(const s32* script);

  const s32* next_ = nullptr;  ///< the event to come; null: the motion has none
};

}  // namespace title
