// The images that effects show, in the bank that is always loaded.
#pragma once

#include <cstdint>

namespace title {

enum EffectPictureNumber : int32_t {
  kSmokePicture = 0x20400,
  kGlowPicture,
};

}  // namespace title
