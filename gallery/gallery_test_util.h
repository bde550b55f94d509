// For tests of the gallery's pictures.
#pragma once

#include <gtest/gtest.h>

#include "title/engine/render/gfx.h"

namespace gallery {

class PictureTest : public testing::Test {
 protected:
  PictureTest() {
    title::InitVideoDevice();
    title::GfxInitBuiltinPrograms();
  }
};

}  // namespace gallery
