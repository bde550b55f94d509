// Looks at what screen effects make of the archipelago, and of white discs on black.
#include "gallery/effects.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "gallery/gallery_test_util.h"
#include "gallery/shapes.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace gallery {
namespace {

class EffectsTest : public PictureTest {
 protected:
  // The name has to be one of the list, as the result is used without a check for the end. It is
  // compared as text, not as a pointer.
  static const Effect& Find(const std::string& name) { return *std::ranges::find(Effects(), name, &Effect::name); }
};

/// The color that an effect makes of another one, in bytes.
using Change = std::array<float, 3> (*)(const Effect& effect, std::array<float, 3> color);

// Repeats in floats what the grade effect should do to a color. Contrast has to be below 128, or
// the division fails.
std::array<float, 3> Graded(const Effect& effect, std::array<float, 3> color) {
  const auto& [brightness, contrast, saturation, tint] = effect.request.Parameters<title::GradeParams>();
  for (float& part : color) {
    // Shifts by the brightness, then stretches around 128. With 20 and 30, a 100 becomes (100 -
    // 128 + 20) * 128 / 98 + 128, about 117.6.
    part = std::clamp((part - 128 + brightness) * 128 / (128 - contrast) + 128, 0.f, 255.f);
  }
  const float sum = color[0] + color[1] + color[2];
  // At a saturation of 0.6 a channel keeps 0.6 of itself and takes 0.2 of each other one, so grey
  // stays grey until the tint. The sum was taken before the loop, so channels that are already
  // replaced don't disturb the later ones.
  for (int i = 0; i < 3; ++i) color[i] = (saturation * color[i] + (1 - saturation) / 2 * (sum - color[i])) * tint[i];
  return color;
}

/// Half way to white.
std::array<float, 3> Faded(const Effect&, std::array<float, 3> color) {
  // The effect goes from clear to opaque white and is seen in its middle: 55 becomes 155.
  for (float& part : color) part = (part + 255) / 2;
  return color;
}

TEST_F(EffectsTest, ChangeTheColorsOfTheScene) {
  Picture plain = Draw(kPlainScene);
  for (const auto& [name, change] : {std::pair<std::string, Change>{"effect_grade", Graded}, {"effect_fade", Faded}}) {
    const Effect& effect = Find(name);
    Picture drawn = Draw(effect);
    float greatest = 0;
    for (int y = 0; y < kHeight; y += 7) {
      for (int x = 0; x < kWidth; x += 7) {
        const Picture::Pixel &before = plain.At(x, y), &after = drawn.At(x, y);
        const std::array<float, 3> expected = change(effect, {float(before[0]), float(before[1]), float(before[2])});
        // Keeps the worst channel of all samples, so a single wrong place fails the effect. The
        // limit of 2 leaves room for rounding to bytes.
        for (int i = 0; i < 3; ++i) greatest = std::max(greatest, std::abs(after[i] - std::min(expected[i], 255.f)));
      }
    }
    EXPECT_LT(greatest, 2) << name;
  }
}

constexpr int kRadius = 100;  ///< of the discs; all places are in pixels

struct Disc {
  Vec2 center{kWidth / 2, kHeight / 2};  ///< from the top left corner
  float distance = 10;                   ///< from the camera
};

void DrawDiscs(const std::vector<Disc>& discs) {
  // The queue may call this after DrawDiscs has returned, so it holds a copy of the discs. The
  // trail test passes a temporary list.
  title::RenderQueueDrawCustom({[discs] {
    // Saves what is switched off below, and GfxPopAttrib brings it back for the draws that follow.
    title::GfxPushAttrib(title::kGfxEnableGroup);
    for (const auto capability : {title::kGfxLighting, title::kGfxFog, title::kGfxCullFace}) {
      title::GfxDisable(capability);
    }
    for (const auto& [center, distance] : discs) {
      // The view is 2 * distance * tan(half the angle) high at that distance. Scaled by a pixel's
      // share of it, a disc has the same size in the picture at any distance, which then matters
      // for depth alone.
      const float pixel = distance * std::tan(kFieldOfView / 2) * 2 / kHeight;  // how large one is there
      // Drops the camera's matrix: discs are placed relative to the camera, which looks along -z.
      title::GfxLoadIdentity();
      title::GfxTranslate({0, 0, -distance});
      title::GfxScale({pixel, pixel, 1});
      // Places count down from the top, the camera's y goes up.
      DrawDisc({center.x - kWidth / 2, kHeight / 2 - center.y}, kRadius, {1, 1, 1, 1});
    }
    title::GfxPopAttrib();
  }});
}
Picture DrawWithDiscs(const Effect& effect, const std::vector<Disc>& discs) {
  return Draw(effect, [&discs](int) { DrawDiscs(discs); });
}

/// How bright the picture is so many pixels from the middle of a disc: the mean of all directions, 0 to 255.
std::vector<float> Profile(Picture& picture, const Disc& disc = {}) {
  constexpr int kDirections = 64;
  // Reaches 199 pixels out, so a disc's center has to be at least that far from the picture's
  // edges.
  std::vector<float> profile(200);
  for (size_t distance = 0; distance < profile.size(); ++distance) {
    for (int i = 0; i < kDirections; ++i) {
      const float angle = 2 * std::numbers::pi_v<float> * i / kDirections;
      // Reads the first channel only, which is enough for white on black. Dividing bytes by 64 is
      // exact in floats, so the tests may compare a mean with 255 or 0 exactly.
      profile[distance] += picture.At(int(disc.center.x + distance * std::cos(angle)),
                                      int(disc.center.y + distance * std::sin(angle)))[0] /
                           float(kDirections);
    }
  }
  return profile;
}

TEST_F(EffectsTest, SoftenAndGlowFadeOutwards) {
  const auto fadeOf = [](const Effect& effect) {
    Picture picture = DrawWithDiscs(effect, {{}});
    const std::vector<float> profile = Profile(picture);
    // Equal neighbours are allowed, but nowhere may it get brighter on the way out.
    EXPECT_TRUE(std::ranges::is_sorted(profile, std::greater())) << effect.name;
    return profile;
  };
  Effect soften = Find("effect_soften");
  // Changes a copy, so the shared list keeps its small radius.
  soften.request.Parameters<title::SoftenParams>().radius = 60;
  const std::vector<float> soft = fadeOf(soften);
  // A radius of 60 has to blur the rim over about 30 pixels to each side: still full at 69, about
  // half at 100 and black at 131.
  EXPECT_EQ(soft[kRadius - 31], 255);
  EXPECT_NEAR(soft[kRadius], 255 / 2, 40);
  EXPECT_EQ(soft[kRadius + 31], 0);

  const std::vector<float> glow = fadeOf(Find("effect_glow"));
  EXPECT_EQ(glow[kRadius - 2], 255);
  EXPECT_GT(glow[kRadius + 2], 80);
  // Ends at 198 because it reads the next entry too. A jump between neighbours would be seen as a
  // ring.
  for (int distance = kRadius + 2; distance < 199; ++distance) {
    EXPECT_LT(glow[distance] - glow[distance + 1], 4) << "a ring " << distance << " pixels from the middle";
  }
  EXPECT_LT(glow[199], 2);
}

TEST_F(EffectsTest, FocusBlursWhatLiesBehindItsPoint) {
  // One disc is as far away as the point in focus, the other far behind it. Both have the same
  // size in the picture, so a darker rim can come only from the blur.
  const Disc focused{{400, 360}, title::Length(kFocus - kEye)}, far{{880, 360}, 5000};
  Picture picture = DrawWithDiscs(Find("effect_focus"), {focused, far});
  EXPECT_EQ(Profile(picture, focused)[kRadius - 2], 255);
  EXPECT_LT(Profile(picture, far)[kRadius - 2], 220);
}

TEST_F(EffectsTest, TrailShowsTheLastFrames) {
  constexpr int kStep = 40, kX = 300;
  Picture picture = Draw(Find("effect_trail"), [](int frame) { DrawDiscs({{{kX + float(frame * kStep), 360}}}); });
  // Looks 20 pixels inside the left rim of the disc of so many frames ago, where no newer disc
  // reaches. One frame back that is x = 180: the old rim is at 160, the current one at 200.
  const auto brightnessBehind = [&](int frames) { return int(picture.At(kX - kRadius - frames * kStep + 20, 360)[0]); };
  for (int age = 1; age < 4; ++age) EXPECT_GT(brightnessBehind(age), 50) << age;
  // The film begins four frames before the picture, so nothing was ever drawn for the fifth.
  EXPECT_EQ(brightnessBehind(5), 0);
  // The disc moves to the right, and nothing may show ahead of it.
  EXPECT_EQ(picture.At(kX + kRadius + 20, 360)[0], 0);
}

TEST_F(EffectsTest, LinesLeaveTheMiddleFree) {
  Picture picture = DrawWithDiscs(Find("effect_lines"), {{}});
  const std::vector<float> profile = Profile(picture);
  EXPECT_EQ(profile[kRadius - 2], 255);
  // Just outside the disc it is still black. The lines begin farther out and have to be visible at
  // 199.
  EXPECT_EQ(profile[kRadius + 4], 0);
  EXPECT_GT(profile[199], 2);
}

/// Its image is one of 512 texels.
TEST_F(EffectsTest, LensHasItsSize) {
  Effect lens = Find("effect_lens");
  // With no discs the scene is black, and this brightness makes the area of the lens stand out
  // from it.
  lens.request.Parameters<title::LensParams>() = {.size = 50, .grade = {.brightness = 255, .tint = {1, 1, 1}}};
  const auto widthAndHeight = [&lens] {
    Picture picture = DrawWithDiscs(lens, {});
    constexpr uint8_t kDark = 8;  // its edges are soft
    // Walks from the left and the top towards the middle and takes the other side to be alike. If
    // nothing is bright, both stop at the middle and the size is 0.
    int left = 0, top = 0;
    while (left < kWidth / 2 && picture.At(left, kHeight / 2)[0] <= kDark) ++left;
    while (top < kHeight / 2 && picture.At(kWidth / 2, top)[0] <= kDark) ++top;
    return std::array{kWidth - 2 * left, kHeight - 2 * top};
  };
  const auto [width, height] = widthAndHeight();
  EXPECT_NEAR(width, 16 * 50, 40);
  EXPECT_NEAR(height, 12 * 50, 40);

  // The record is const to its users. The test changes its size to see that the lens is drawn by
  // it: twice the texels should give at most half the extent, with 2 pixels to spare.
  title::TextureRecord& image = const_cast<title::TextureRecord&>(*title::ScreenFxImage());
  image.width = image.height = 1024;
  EXPECT_THAT(widthAndHeight(), testing::ElementsAre(testing::Le(width / 2 + 2), testing::Le(height / 2 + 2)));
  // The image outlives this test, so its true size is put back. The expectation above doesn't end
  // the test when it fails, so this line is still reached.
  image.width = image.height = 512;
}

}  // namespace
}  // namespace gallery
