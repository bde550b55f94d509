// What the whole picture shows in an environment, besides its light: screen effects, and the flare of the sun.
#pragma once

#include "title/engine/screen_effects/screen_fx.h"

namespace title {

/// Screen effects that run all the time.
struct StageScreenFx {
  s32 count;
  Ptr<const ScreenFxDesc> requests;
};
/// The effects of each environment, by its number.
inline const Static<StageScreenFx[29]> stageScreenFx{0x8253DDE8};

}  // namespace title
