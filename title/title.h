// The title as its host sees it: the record of its image, for the release that this program runs.
#pragma once

#include "runtime/guest/image.h"

namespace title {

extern const PPCImageInfo kImageInfo;

}  // namespace title
