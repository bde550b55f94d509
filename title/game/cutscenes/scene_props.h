// What stands in some scenes beside their own objects: the tables that the title's data have for their code.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

/// A model that comes and goes.
struct Task39ModelCue {
  u32 model;
  s32 start, shownFrom, end;  ///< frames; one before the start never comes
  Vec3 position, angles, scale;
  f32 speed;  ///< only of modelCues
};
static_assert(sizeof(Task39ModelCue) == 56);
inline const Static<Task39ModelCue[8]> modelCues{0x8252E568};
inline const Static<Task39ModelCue> modelCue{0x8252E82C};

// A field of smoke. All of it lies in the space of the model in its middle.

struct LargeSmoke {
  Vec3 position, direction, drift;
  u32 unused36[2];
};
static_assert(sizeof(LargeSmoke) == 44);
inline const Static<Vec3[33]> smallSmokePlaces{0x8252E2D8};
inline const Static<Vec3> smallSmokeDrift{0x8252E464};
inline const Static<Vec3> smokePosition{0x8252E470}, smokeAngles{0x8252E47C};
inline const Static<LargeSmoke[5]> largeSmoke{0x8252E488};

}  // namespace title
