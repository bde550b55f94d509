// What the screen shows of the player's aircraft: its shield and those that are left, what he aims at, and hits.
#include "sample/pictures.h"
#include "sample/screens/lettering.h"

namespace sample {
namespace {

constexpr Light kNight{0.02f, 0.03f, 0.07f}, kGold{12, 5, 0.8f};

/// Leans like the letters, with a bright lower edge.
Painting PaintPanel(const Light& accent) {
  constexpr int kWidth = 300, kHeight = 84;
  constexpr float kLean = 26, kLine = 3;
  return {kWidth, kHeight, [=](float x, float y) -> Painting::Pixel {
            // The slant is 26 at the top and 0 at the bottom. The left edge thus runs from x = 26
            // down to 0 and the right one from 300 down to 274, which keeps them parallel.
            const float slant = kLean * (1 - y / kHeight), left = x - slant, right = kWidth - kLean + slant - x;
            const float inside = Ramp(0, 1.5f, std::min(left, right));
            // Cover falls from full at the left to 0.4 at the right, for the bright edge as well.
            const float fade = 1 - 0.6f * x / kWidth;
            if (y > kHeight - kLine) return {accent * 4, inside * fade};
            return {Mix(kNight, accent * 0.1f, y / kHeight), 0.72f * inside * fade};
          }};
}

Painting PaintWord(std::string_view word) {
  return PaintLetters(word, 0.17f, 8, [](float depth, float) -> Painting::Pixel {
    return {kGold, Ramp(-4, 4, depth)};
  });
}

constexpr int kIcon = 40;
/// How far inside an aircraft that flies upwards a point lies, from -1 to 1 in both directions.
float DepthInAircraft(float x, float y) {
  const float side = std::abs(x);
  // The half width grows from nothing at the nose, y = -0.95, to 0.13 at y = -0.5.
  const float body = 0.13f * Ramp(-0.95f, -0.5f, y) - side;
  // A wing lies between its front edge and its rear edge. They would meet at a side of about 1.03,
  // but the cut at 0.92 below gives the wing a blunt tip.
  const float wing = std::min(y - (-0.25f + 0.75f * side), 0.42f + 0.1f * side - y);
  const float tail = std::min(y - (0.5f + 0.7f * side), 0.92f - y);
  // Each min cuts a part off, and the max joins the three parts.
  return std::max({std::min(body, 0.9f - y), std::min(wing, 0.92f - side), std::min(tail, 0.42f - side)});
}
Painting PaintIcon(const Light& light) {
  return {kIcon, kIcon, [=](float left, float top) -> Painting::Pixel {
            // Pixels 0 to 40 become -1 to 1, and the factor of 20 turns the depth back into
            // pixels: 0.1 is 2 pixels. The ramps below count on that.
            const float depth = DepthInAircraft(2 * left / kIcon - 1, 2 * top / kIcon - 1) * kIcon / 2;
            // Cover is full half a pixel outside the shape, where the light has not yet begun to
            // rise, and this makes the dark rim.
            return {Mix(Light{}, light, Ramp(0, 1.2f, depth)), Ramp(-2, -0.5f, depth)};
          }};
}

Painting PaintTimesSign() {
  constexpr int kSize = 20;
  return {kSize, kSize, [](float left, float top) -> Painting::Pixel {
            // Folding all four quarters into one lets a single diagonal, x = y, draw both strokes
            // of the sign.
            const float x = std::abs(left - kSize / 2.f), y = std::abs(top - kSize / 2.f);
            return {kWhite, Ramp(2.8f, 1.6f, std::abs(x - y)) * Ramp(7, 6, std::max(x, y))};
          }};
}

// Beside the aim marker, with a dark rim.
constexpr float kRim = 1.6f;
Painting::Pixel OnSky(float depth) {
  // The rim brings 0.8 of the cover and the white core the last 0.2, so the sky shows a little
  // through the rim but not through the core.
  return {Mix(Light{}, kWhite, Ramp(-0.5f, 0.5f, depth)),
          0.8f * Ramp(-kRim - 0.4f, -0.4f, depth) + 0.2f * Ramp(-0.5f, 0.5f, depth)};
}
constexpr int kSmallWidth = 14, kSmallHeight = 20;
Painting PaintSmallFigures() {
  constexpr float kScaleX = 0.12f, kScaleY = 0.17f;
  return {10 * kSmallWidth, kSmallHeight, [](float x, float y) -> Painting::Pixel {
            // For x = 30 this is 30 / 14 = 2, the cell of the digit 2, which begins at x = 28.
            const int figure = int(x) / kSmallWidth;
            const char digit = char('0' + figure);
            const float depth =
                DepthInText({&digit, 1}, (x - float(figure * kSmallWidth) - 1) / kScaleX, (y - 1) / kScaleY);
            // Depth comes in units of the letters, while OnSky expects pixels.
            return OnSky(depth * kScaleY);
          }};
}
Painting PaintStroke() {
  // The middle of the stroke moves from x = 9 at the top to x = 3 at the bottom.
  return {12, kSmallHeight,
          [](float x, float y) -> Painting::Pixel { return OnSky(1.2f - std::abs(x - 9 + 6 * y / kSmallHeight)); }};
}
Painting PaintReticle() {
  constexpr int kSize = 20;
  return {kSize, kSize, [](float left, float top) -> Painting::Pixel {
            const float x = left - kSize / 2.f, y = top - kSize / 2.f, distance = std::hypot(x, y);
            const float ring = 1 - std::abs(distance - 6);
            // The smaller of both distances to the axes makes all four hairs at once. They reach
            // from 4 to 9 pixels from the middle and so cross the ring at 6.
            const float hair = std::min({0.8f - std::min(std::abs(x), std::abs(y)), distance - 4, 9 - distance});
            return OnSky(std::max(ring, hair));
          }};
}

/// Its lower side belongs to the edge of the screen. All around the screen only its upper half is seen.
Painting PaintEdge() {
  constexpr int kWidth = 256, kHeight = 140;
  return {kWidth, kHeight, [](float, float y) -> Painting::Pixel {
            return {kWhite, 0.8f * std::pow(Ramp(0, kHeight, y), 0.8f)};
          }};
}

constexpr Light kPaints[] = {{40, 42, 46}, {46, 30, 8}, {44, 7, 6}, {8, 22, 46}};
constexpr Light kAccents[] = {{2.2f, 0.7f, 0.1f}, {1.9f, 0.15f, 0.15f}, {0.1f, 1.4f, 1.3f}};

// The index is copied into the function, and it must be a valid place in kAccents.
NumberedPicture Panel(int aircraft) {
  return {[=] { return PaintPanel(kAccents[aircraft]); }};
}
const NumberedPicture kShield{[] { return PaintWord("SHIELD"); }};

/// Of the three aircraft, each in all paints.
const std::vector<Pictures> kIcons = [] {
  std::vector<Pictures> icons;
  for (const auto& aircraft : title::kPictureAircraft) {
    // The place of a paint in kPaints is also the place of its picture's number within an
    // aircraft's row, so reordering the paints recolours the icons. The drawing is the same for
    // each aircraft.
    for (size_t i = 0; i < std::size(kPaints); ++i) {
      icons.push_back({int32_t(aircraft[i]), NumberedPicture{[i] { return PaintIcon(kPaints[i]); }}});
    }
  }
  return icons;
}();

// The count and cell size given for the digits must match the strip that PaintSmallFigures draws:
// ten cells, side by side, in the order 0 to 9.
const Pictures kPictures{
    {title::kPictureAircraftPanels[0], Panel(0)},
    {title::kPictureAircraftPanels[1], Panel(1)},
    {title::kPictureAircraftPanels[2], Panel(2)},
    {title::kPictureShieldWords, kShield},
    {title::kPictureShieldWords + 1, kShield},
    {title::kPictureShieldWords + 2, kShield},
    {title::kPictureAircraftTimes, {PaintTimesSign}},
    {title::kPictureAimed, {PaintReticle}},
    {title::kPictureAimedDigits[0], {PaintSmallFigures, 10, kSmallWidth, kSmallHeight}},
    {title::kPictureAimedOf, {PaintStroke}},
    {title::kPictureHitEdge, {PaintEdge}},
};

}  // namespace
}  // namespace sample
