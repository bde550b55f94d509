// For tests of the gallery's pictures.
#pragma once

#include <gtest/gtest.h>

#include "title/engine/render/gfx.h"

namespace gallery {

/// Starts the renderer once, as the gallery does: its pictures share what they are drawn to.
class PictureTest : public testing::Test {
 protected:
  PictureTest() {
    [[maybe_unused]] static const bool isStarted = [] {
      title::InitVideoDevice();
      title::GfxInitBuiltinPrograms();
      return true;
    }();
  }
};

}  // namespace gallery
