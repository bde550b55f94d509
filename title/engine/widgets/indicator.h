// The picture that moves while something is being loaded.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

struct Indicator {
  Sprite sprite;
  u8 isOn;
  u8 reserved[3];
};
static_assert(sizeof(Indicator) == 8);

/// It is off at first.
void IndicatorInit(Indicator& indicator);
void IndicatorSetOn(Indicator& indicator, bool on);
void IndicatorUpdate(Indicator& indicator);
void IndicatorDraw(const Indicator& indicator);

}  // namespace title
