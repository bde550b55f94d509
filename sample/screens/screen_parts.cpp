/*
 * Builds animations out of painted pictures: shapes and words that lie in a bank, and the figures,
 * panels and rings made with them. Show and Write ask for a picture by its name, hand over a
 * function that can paint it, and let PlacePicture put its middle at the wanted place. The size on
 * the screen is a matter of scale, so a name has to tell only how a picture was painted, not how
 * large it is shown. The functions further down add time: keys for place, opacity and rotation,
 * and labels that name stretches of frames.
 */
#include "sample/screens/screen_parts.h"

#include <algorithm>

#include "sample/pictures.h"
#include "sample/screens/logo.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

constexpr Light kEmber{1.5f, 0.42f, 0.07f}, kNight{0.010f, 0.010f, 0.035f}, kLateNight{0.06f, 0.018f, 0.045f};

struct ShapePicture {
  const char* name;
  int width, height;
  Painting::Pixel (*paint)(float x, float y);  ///< from 0 to 1
};
// Show picks an entry by the number of its Shape, so the order here must stay that of the enum.
constexpr ShapePicture kShapes[] = {
    // The evening sky, far from the sun.
    {"sky", 64, 36, [](float x, float y) -> Painting::Pixel { return {SkyLight(0.45f + 1.1f * x, 1.02f - y) * 0.8f}; }},
    // A dark pane that leans like the letters, with a bright lower edge.
    {"shade", 256, 64,
     [](float x, float y) -> Painting::Pixel {
       // At the top the pane runs from 14 to 256, at the bottom from 0 to 242. The depth is the
       // distance in pixels to the nearest side and turns negative beyond a slanted one, which
       // leaves those corners transparent.
       const float left = 14 * (1 - y), right = 242 + left;
       const float depth = std::min({256 * x - left, right - 256 * x, 64 * y, 64 * (1 - y)});
       const float edge = Ramp(4, 3, 64 * (1 - y));
       return {Mix(Mix(kNight, kLateNight, y), kEmber * (0.4f + 0.6f * x), edge),
               Ramp(0, 1.5f, depth) * Mix(0.88f, 1.f, edge)};
     }},
    // A line of light.
    {"spark", 128, 16,
     [](float x, float y) -> Painting::Pixel {
       const float along = 2 * x - 1, across = 2 * y - 1;
       // Falls to 0 at both ends and to about 0.0001 at the upper and lower edges, so no cut shows
       // when the line is stretched.
       const float light = (1 - along * along) * std::exp(-across * across * 9);
       return {Mix(kEmber, Light{3, 2, 1.1f}, std::pow(light, 6.f)), light};
     }},
    // A jet that has drawn a circle.
    {"ring", 128, 128,
     [](float x, float y) -> Painting::Pixel {
       const float right = 2 * x - 1, down = 2 * y - 1;
       // The age is a share of a full turn, counted from the right over the top. A point at the
       // bottom first gives -0.25, which becomes 0.75 and leaves a trail of 0.25; one at the top
       // leaves 0.75.
       const float age = std::atan2(-down, right) / 6.2831853f, trail = 1 - (age < 0 ? age + 1 : age);
       const float side = (std::hypot(right, down) - 0.8f) / (0.03f + 0.08f * trail);
       return {Mix(kEmber, Light{3, 2, 1.1f}, std::pow(trail, 6.f)), std::exp(-side * side * 2) * trail};
     }},
    {"bar", 64, 8,
     [](float x, float) -> Painting::Pixel {
       return {Mix(kEmber * 0.6f, Light{3, 1.6f, 0.7f}, x)};
     }},
};

}  // namespace

Animation ScreenParts::Show(Shape shape, float x, float y, float width, float height) const {
  const ShapePicture& source = kShapes[size_t(shape)];
  const int32_t picture = PictureOf(bank_, source.name, [&]() -> Painting {
    return {source.width, source.height,
            [&](float left, float top) { return source.paint(left / source.width, top / source.height); }};
  });
  Animation animation = PlacePicture(picture, source.width, source.height, x, y);
  animation.scaleX = width / source.width;
  animation.scaleY = height / source.height;
  return animation;
}

Animation ScreenParts::Write(std::string_view word, float x, float y, float size) const {
  const bool isSmall = size <= 0.42f;  // files would be much larger with all its pixels
  const float painted = isSmall ? 0.5f : 1;
  // A word of size 0.4 is painted at half size and drawn at scale 0.8, which gives 0.4 again. The
  // two kinds need different names, as one bank may have to hold the same word in both.
  const int32_t picture =
      PictureOf(bank_, std::string(word) + (isSmall ? " small" : ""), [&] { return PaintWord(word, painted); });
  return PlacePicture(picture, painted * WordWidth(word), painted * WordHeight(), x, y, size / painted);
}

// WordWidth counts at size 1, so this adds half of the drawn width, whichever size Write paints
// at.
Animation ScreenParts::WriteFrom(std::string_view word, float x, float y, float size) const {
  return Write(word, x + size * WordWidth(word) / 2, y, size);
}

Animation ScreenParts::Backdrop() const {
  return Show(Shape::Sky, kMiddleX, kMiddleY, kScreenWidth * 1.02f, kScreenHeight * 1.03f);
}

Animation PlacePicture(int32_t picture, float width, float height, float x, float y, float scale) {
  return {
      .images = {picture}, .pivotX = width / 2, .pivotY = height / 2, .x = x, .y = y, .scaleX = scale, .scaleY = scale};
}

Animation Figure(char digit, float x, float y, float scale) {
  return PlacePicture(CharacterPicture(kScoreBank, digit), 34, 40, x, y, scale);
}

Animation Countdown(const std::string& name, float x, float y) {
  Animation countdown = Figure('9', x, y, 2);
  countdown.name = name;
  countdown.end = 600;
  // Ten pictures of 60 frames each fill the 600 frames, so these numbers must change together.
  countdown.imageSpeed = 1 / 60.f;
  for (char digit = '8'; digit >= '0'; --digit) countdown.images.push_back(CharacterPicture(kScoreBank, digit));
  return countdown;
}

// Place and opacity are equal at both ends of the loop, so its repetition shows no jump. A slide
// of 0 leaves only the fading.
Animation Panel(const std::string& name, Animations content, float slide) {
  constexpr float kOpen = 20, kRested = 80, kClosed = 95;
  return {.name = name,
          .labels = {{"in_s", 0},
                     {"in_e", kOpen + 1},
                     {"loop_s", kOpen},
                     {"loop_e", kRested},
                     {"out_s", kRested},
                     {"out_e", kClosed + 1}},
          .group = std::move(content),
          .x = {{0, -slide}, {kOpen, 0}, {kRested, 0}, {kClosed, slide}},
          .opacity = {{0, 0}, {kOpen, 1}, {kRested, 1}, {kClosed, 0}}};
}

Animation PointingRing(const std::string& name, float size) {
  Animation ring = ScreenParts(kScoreBank).Show(Shape::Ring, 0, 0, size, size);
  // Turns by 6 degrees a frame. The loop leads from 60 to 420, which is one whole turn, so it ends
  // as it began.
  ring.rotation = {{0, 0}, {10, 60, 6}, {70, 420, 6}};
  return {.name = name,
          .labels = {{"in_s", 0}, {"in_e", 11}, {"loop_s", 10}, {"loop_e", 71}},
          .group = {ring},
          .opacity = {{0, 0}, {10, 1}}};
}

}  // namespace sample
