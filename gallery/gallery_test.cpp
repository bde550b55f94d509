// Compares the renderer's pictures with computed ones.
#include <gmock/gmock.h>

#include <algorithm>

#include "gallery/effects.h"
#include "gallery/gallery_test_util.h"
#include "gallery/scenes.h"

namespace gallery {

// GoogleTest finds this by the namespace of Scene, so it has to stay outside the unnamed one. It
// makes failures show a name instead of bytes.
void PrintTo(const Scene& scene, std::ostream* out) { *out << scene.name; }

namespace {

class GalleryTest : public PictureTest, public testing::WithParamInterface<Scene> {};

/// At an edge a pixel may have any color between those around it.
bool IsBetweenNeighbours(const Scene& scene, int x, int y, const Picture::Pixel& pixel) {
  constexpr int kTolerance = 3;
  // Half a pixel in is the pixel's center. The offsets below lead to the centers of its four
  // diagonal neighbours.
  Picture::Pixel darkest = ToPixel(scene.look(x + 0.5f, y + 0.5f)), brightest = darkest;
  for (const Vec2& offset : {Vec2{-0.5f, -0.5f}, Vec2{-0.5f, 1.5f}, Vec2{1.5f, -0.5f}, Vec2{1.5f, 1.5f}}) {
    const Picture::Pixel neighbour = ToPixel(scene.look(x + offset.x, y + offset.y));
    for (int i = 0; i < 3; ++i) {
      // Each channel has its own range, so a mixture of two colors passes at an edge.
      darkest[i] = std::min(darkest[i], neighbour[i]);
      brightest[i] = std::max(brightest[i], neighbour[i]);
    }
  }
  for (int i = 0; i < 3; ++i) {
    // Bytes become ints here, so a dark channel less the tolerance goes below zero and doesn't
    // wrap.
    if (pixel[i] < darkest[i] - kTolerance || pixel[i] > brightest[i] + kTolerance) return false;
  }
  return true;
}

void ExpectComputedPicture(const Scene& scene) {
  Picture drawn = Draw(scene);
  constexpr int kStep = 3;
  int pixels = 0, wrong = 0;
  for (int y = 0; y < kHeight; y += kStep) {
    for (int x = 0; x < kWidth; x += kStep, ++pixels) wrong += !IsBetweenNeighbours(scene, x, y, drawn.At(x, y));
  }
  // Fewer than one sample in 400 may be wrong.
  EXPECT_LT(wrong, pixels / 400) << "only corners and slivers may have colors that no neighbour has";
}

TEST_P(GalleryTest, ShowsWhatWasComputed) { ExpectComputedPicture(GetParam()); }

// The names become parts of test names, so they have to be unique and made of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(, GalleryTest, testing::ValuesIn(Scenes().begin(), Scenes().end()),
                         [](const auto& info) { return info.param.name; });

TEST_F(PictureTest, OfTheArchipelagoLeavesNothingInLaterOnes) {
  Draw(kPlainScene);
  // This scene sets up culling and draws without a depth test, so a test left on by the
  // archipelago could change what it shows.
  ExpectComputedPicture(kCulling);
}

}  // namespace
}  // namespace gallery
