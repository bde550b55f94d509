// Curves through keys: values over time, with a slope on either side of each key.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

struct CurveKey {
  f32 time, value;
  f32 slopeBefore, slopeAfter;
};
static_assert(sizeof(CurveKey) == 16);

struct KeyframeCurve {
  s32 count;
  Ptr<CurveKey> keys;  ///< by time
};
static_assert(sizeof(KeyframeCurve) == 8);

/// Before the first key and behind the last one, the value stays at theirs. 0 without keys.
float CurveEvaluate(const KeyframeCurve* curve, float time);

}  // namespace title
