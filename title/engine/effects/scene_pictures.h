// Eight pictures of light that the scene keeps ready: beams, lamps and stars.
#pragma once

#include "title/engine/effects/quads.h"

namespace title {

constexpr int kScenePictureCount = 8;
struct ScenePicture {
  u32 flags;  ///< GeomStreamFlag bits
  s32 firstImage, secondImage;
};
inline const Static<ScenePicture[kScenePictureCount]> scenePictures{0x825352F0};

/// For the objects of the scene.
void ScenePicturesPrepare();

// They show nothing without a scene.

void ObjectManagerUseSlot(int picture, const FacingQuad& quad, int layer);
void ObjectManagerUseSlotBeam(int picture, const FacingBeam& beam, int layer);

}  // namespace title
