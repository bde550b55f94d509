// Small pictures of the stages.
#pragma once

#include "title/engine/sprites/pictures.h"

namespace sample {

enum : int32_t {
  kIslandsView = title::kPictureStages[0],
  kStormView = title::kPictureStages[1],
  kCanyonView = title::kPictureStages[2],
  kAscentView = title::kPictureStages[3],
  kFortressView = title::kPictureStages[4],
};
constexpr int kViewWidth = 220, kViewHeight = 104;

}  // namespace sample
