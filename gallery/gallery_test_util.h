// For tests of the gallery's pictures.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <span>
#include <vector>

#include "gallery/effects.h"
#include "runtime/guest/memory.h"
#include "title/engine/files/image_search.h"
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

/// The archipelago's pictures share its title, too. What that has in the image is gone after each test, and comes back
/// before the next one.
class ArchipelagoPictureTest : public PictureTest {
 protected:
  ArchipelagoPictureTest() {
    const auto& [start, end] = title::kImageData;
    const std::span<char> image(static_cast<char*>(guest::HostPointer(start.first)), end.last - start.first);
    static const std::vector<char> started = [image] {
      Draw(kPlainScene, [](int) {});
      return std::vector<char>(image.begin(), image.end());
    }();
    std::ranges::copy(started, image.begin());
  }
};

}  // namespace gallery
