// Small pictures of the stages.
#pragma once

#include "title/engine/sprites/pictures.h"

namespace sample {

/// In the order of the route.
enum : int32_t {
  kIslandsView = title::kPictureStages[0],
  kStormView = title::kPictureStages[1],
  kCanyonView = title::kPictureStages[2],
  kMoonlightView = title::kPictureStages[3],
  kHarborView = title::kPictureStages[4],
  kFleetView = title::kPictureStages[5],
  kGorgeView = title::kPictureStages[6],
  kAscentView = title::kPictureStages[7],
  kSunsetView = title::kPictureStages[8],
  kFortressView = title::kPictureStages[9],
};
constexpr int kViewWidth = 220, kViewHeight = 104;

}  // namespace sample
