/*
 * Shows a looping animation that can be switched on and off. IndicatorInit has to come first, as
 * it creates the sprite, and it applies the isOn that it finds in the indicator.
 */
#include "title/engine/widgets/indicator.h"
#include "title/engine/sprites/layouts.h"

namespace title {
namespace {

const Constant<const char*> kAnimation{0x82001344, "indicator"};
const Constant<float> kLayer{0x82001350, 15};

}  // namespace

void IndicatorInit(Indicator& indicator) {
  SpriteAnimCreateWithAnim(indicator.sprite, kLayoutLoadingSign, kAnimation, kLayer);
  SpriteAnimSetLoop(indicator.sprite, true);
  IndicatorSetOn(indicator, indicator.isOn);
}

void IndicatorSetOn(Indicator& indicator, bool on) {
  indicator.isOn = on;
  SpriteAnimSetPartHidden(indicator.sprite, nullptr, !on);
}

// Doesn't look at isOn, so the animation is updated while the sign is hidden, too.
void IndicatorUpdate(Indicator& indicator) { SpriteAnimUpdate(indicator.sprite); }
void IndicatorDraw(const Indicator& indicator) { SpriteAnimDraw(indicator.sprite); }

}  // namespace title
