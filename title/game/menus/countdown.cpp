/*
 * Compares the whole seconds before and after taking a frame off; at 60 frames a second, it ticks
 * on reaching 179, 119 and 59.
 */
#include "title/game/menus/countdown.h"

#include "title/engine/core/frame_timing.h"
#include "title/engine/sound/sound.h"

namespace title {

void CountDown(s32& frames) {
  constexpr int32_t kLastSeconds = 3;
  const int32_t second = FrameScale(1);
  const int32_t before = frames-- / second, left = frames / second;
  if (left != before && left < kLastSeconds && frames > 0) SndPlay(kSoundTick);
}

}  // namespace title
