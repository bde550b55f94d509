// Compares the renderer's pictures with computed ones.
#include <gmock/gmock.h>

#include <algorithm>

#include "gallery/effects.h"
#include "gallery/scene.h"

namespace gallery {

void PrintTo(const Scene& scene, std::ostream* out) { *out << scene.name; }

namespace {

class GalleryTest : public testing::TestWithParam<Scene> {};

/// At an edge a pixel may have any colour between those around it.
bool IsBetweenNeighbours(const Scene& scene, int x, int y, const Picture::Pixel& pixel) {
  constexpr int kTolerance = 3;
  Picture::Pixel darkest = ToPixel(scene.look(x + 0.5f, y + 0.5f)), brightest = darkest;
  for (const Vec2& offset : {Vec2{-0.5f, -0.5f}, Vec2{-0.5f, 1.5f}, Vec2{1.5f, -0.5f}, Vec2{1.5f, 1.5f}}) {
    const Picture::Pixel neighbour = ToPixel(scene.look(x + offset.x, y + offset.y));
    for (int i = 0; i < 3; ++i) {
      darkest[i] = std::min(darkest[i], neighbour[i]);
      brightest[i] = std::max(brightest[i], neighbour[i]);
    }
  }
  for (int i = 0; i < 3; ++i) {
    if (pixel[i] < darkest[i] - kTolerance || pixel[i] > brightest[i] + kTolerance) return false;
  }
  return true;
}

TEST_P(GalleryTest, ShowsWhatWasComputed) {
  title::InitVideoDevice();
  title::GfxInitBuiltinPrograms();
  Picture drawn = Draw(GetParam());
  constexpr int kStep = 3;
  int pixels = 0, wrong = 0;
  for (int y = 0; y < kHeight; y += kStep) {
    for (int x = 0; x < kWidth; x += kStep, ++pixels) wrong += !IsBetweenNeighbours(GetParam(), x, y, drawn.At(x, y));
  }
  EXPECT_LT(wrong, pixels / 400) << "only corners and slivers may have colours that no neighbour has";
}

INSTANTIATE_TEST_SUITE_P(, GalleryTest, testing::ValuesIn(Scenes().begin(), Scenes().end()),
                         [](const auto& info) { return info.param.name; });

/// The colour that an effect makes of another one, in bytes.
using Change = std::array<float, 3> (*)(const Effect& effect, std::array<float, 3> color);

std::array<float, 3> Graded(const Effect& effect, std::array<float, 3> color) {
  const auto& [brightness, contrast, saturation, tint] = effect.request.Parameters<title::GradeParams>();
  for (float& part : color) {
    part = std::clamp((part - 128 + brightness) * 128 / (128 - contrast) + 128, 0.f, 255.f);
  }
  const float sum = color[0] + color[1] + color[2];
  for (int i = 0; i < 3; ++i) color[i] = (saturation * color[i] + (1 - saturation) / 2 * (sum - color[i])) * tint[i];
  return color;
}

/// Half way to white.
std::array<float, 3> Faded(const Effect&, std::array<float, 3> color) {
  for (float& part : color) part = (part + 255) / 2;
  return color;
}

TEST(EffectsTest, ChangeTheColorsOfTheScene) {
  title::InitVideoDevice();
  title::GfxInitBuiltinPrograms();
  Picture plain = Draw(kPlainScene);
  for (const auto& [name, change] : {std::pair<std::string, Change>{"effect_grade", Graded}, {"effect_fade", Faded}}) {
    const Effect& effect = *std::ranges::find(Effects(), name, &Effect::name);
    Picture drawn = Draw(effect);
    float greatest = 0;
    for (int y = 0; y < kHeight; y += 7) {
      for (int x = 0; x < kWidth; x += 7) {
        const Picture::Pixel &before = plain.At(x, y), &after = drawn.At(x, y);
        const std::array<float, 3> expected = change(effect, {float(before[0]), float(before[1]), float(before[2])});
        for (int i = 0; i < 3; ++i) greatest = std::max(greatest, std::abs(after[i] - std::min(expected[i], 255.f)));
      }
    }
    EXPECT_LT(greatest, 2) << name;
  }
}

}  // namespace
}  // namespace gallery
