/*
 * Paints the name, whole or cut, other words in the same metal, plain signs, and a gleam. The
 * metal letters all come from Paint, which turns a pixel into units of the letters, moves it along
 * the cut if there is one, and derives face, ground edge, dark line and shadow from the depth in
 * the text. Signs take a shorter way through PaintLetters.
 */
#include "sample/screens/logo.h"

#include "sample/screens/lettering.h"

namespace sample {
namespace {

constexpr std::string_view kName = "SKYREND";
constexpr float kNameScale = 1.27f;  // pixels to a unit of the letters
constexpr float kWordScale = 0.7f;
constexpr float kMargin = 28;  // for the shadow

// The cut goes through the middle. The halves have slid apart along it.
constexpr float kFarAway = 1000;
// Each half moves by the shift, in opposite directions, so they end up 8 apart. The gap between
// them is 6.4 high.
constexpr float kCutSlope = -0.183f, kCutHalfWidth = 3.2f, kCutShift = 4;

/// The letters' face, from their top to their bottom: metal that mirrors the dusk.
constexpr Shade kFace[] = {{0, {0.16f, 0.22f, 0.55f}},     {0.30f, {0.75f, 0.72f, 1.0f}},
                           {0.485f, {2.4f, 2.1f, 1.9f}},   {0.52f, {0.10f, 0.025f, 0.05f}},
                           {0.68f, {0.85f, 0.20f, 0.05f}}, {0.88f, {2.3f, 0.95f, 0.24f}},
                           {1, {2.6f, 1.6f, 0.7f}}};

// The lambdas refer to local variables here, so the painting has to be done with them once it is
// constructed.
Painting Paint(std::string_view text, float scale, bool isCut = false) {
  const float width = TextWidth(text);
  const auto fromCut = [&](float x, float y) {
    // Below 0 above the cut. Without a cut the far value keeps the gap from taking anything away.
    return isCut ? y - kLetterHeight / 2 - (x - width / 2) * kCutSlope : kFarAway;
  };
  const auto depthInLetters = [&](float x, float y) {
    const float shift = !isCut ? 0 : fromCut(x, y) < 0 ? -kCutShift : kCutShift;
    // The point moves against its half: above the cut, looking 4 to the left shows the letters 4
    // to the right. The slope in y keeps the movement parallel to the cut.
    return DepthInText(text, x + shift, y + shift * kCutSlope);
  };
  const auto depthAt = [&](float x, float y) {
    return std::min(depthInLetters(x, y), std::abs(fromCut(x, y)) - kCutHalfWidth);
  };
  const auto paint = [&](float pixelX, float pixelY) -> Painting::Pixel {
    constexpr float kLine = 4.5f;
    const float pixel = 1 / scale, x = pixelX * pixel - kMargin, y = pixelY * pixel - kMargin;
    const float depth = depthAt(x, y), outside = -depthInLetters(x, y);
    const float inside = Ramp(-pixel / 2, pixel / 2, depth), ground = 1 - Ramp(3, 4, depth);
    Light metal = Gradient(kFace, y / kLetterHeight);
    if (inside > 0 && ground > 0) {  // the letters' edge is ground at a slant, and light comes from above
      // How fast the depth grows to the right and downwards. At an upper edge slantY is 1 and the
      // shine 1; at a lower one it is -1 and the shine 0; a left edge gets 0.75.
      const float slantX = depthAt(x + 0.5f, y) - depthAt(x - 0.5f, y);
      const float slantY = depthAt(x, y + 0.5f) - depthAt(x, y - 0.5f);
      const float shine = std::clamp(0.5f + 0.5f * slantY + 0.25f * slantX, 0.f, 1.f);
      metal = Mix(metal, Mix(Light{0.12f, 0.03f, 0.06f}, Light{2.6f, 2.0f, 1.7f}, shine * shine), 0.85f * ground);
    }

    const float line = 0.93f * Ramp(kLine + pixel, kLine, outside);
    const float shadow = 0.6f * std::pow(Ramp(kMargin, kLine, outside), 2.f);
    // Keeps line and shadow out of the gap, which stays clear in its middle.
    const float besideCut = Ramp(kCutHalfWidth - 1.5f, kCutHalfWidth, std::abs(fromCut(x, y)));
    return {Mix(Light{0.004f, 0.003f, 0.012f}, metal, inside), std::max(inside, std::max(line, shadow) * besideCut)};
  };
  return {int((width + 2 * kMargin) * scale), int((kLetterHeight + 2 * kMargin) * scale), paint};
}

}  // namespace

Painting PaintLogo() { return Paint(kName, kNameScale); }
Painting PaintCutLogo() { return Paint(kName, kNameScale, true); }
Painting PaintWord(std::string_view word, float size) { return Paint(word, kWordScale * size); }
float WordWidth(std::string_view word) { return (TextWidth(word) + 2 * kMargin) * kWordScale; }
// For size 1: (100 + 56) * 0.7 = 109.2. The painting itself is cut down to whole pixels.
float WordHeight() { return (kLetterHeight + 2 * kMargin) * kWordScale; }

Painting PaintSign(const std::string& text, float scale, const Light& top, const Light& bottom) {
  // Hides the wider margin above, as a sign has a rim but no shadow.
  constexpr float kMargin = 12;
  constexpr Light kRim{0.01f, 0.01f, 0.03f};
  return PaintLetters(text, scale, kMargin, [&](float depth, float height) -> Painting::Pixel {
    return {Mix(kRim, Mix(top, bottom, height / kLetterHeight), Ramp(-2, 2, depth)), Ramp(-kMargin, -2, depth)};
  });
}
Painting PaintGleam() {
  constexpr int kWidth = 320, kHeight = 200;
  return {kWidth, kHeight, [](float x, float y) -> Painting::Pixel {
            // Makes the band lean to the right like the letters: its middle is at x = 205 at the
            // top and 115 at the foot.
            const float side = x - kWidth / 2 + (y - kHeight / 2) * 0.45f;
            return {kWhite, std::exp(-side * side / 900) + 0.6f * std::exp(-(side - 70) * (side - 70) / 60)};
          }};
}

}  // namespace sample
