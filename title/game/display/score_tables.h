// Pictures and animations of the score display, as the title's data list them.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

struct AnimationName {
  char text[8];
};
struct StageIcons {
  s32 images[3];  ///< -1: no more
};

extern const Static<AnimationName[10]> chainDigits;
extern const Static<Ptr<const char>[6]> iconAnimations;
extern const Static<Ptr<const char>[5]> popupAnimations;
extern const Static<StageIcons[38]> stageIcons;
extern const Static<u32[10]> scoreDigits;

}  // namespace title
