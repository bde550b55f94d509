/*
 * Paints the board of keys, and single lit keys, from one table of places. The board's painter
 * looks for the key whose square holds the pixel and passes the offset from its middle to
 * PaintKey; a lit key goes through the same function with other lights. So a lit key laid at
 * PlaceOfKey covers the dark one exactly.
 */
#include "sample/screens/keyboard.h"

#include "sample/screens/lettering.h"
#include "sample/screens/screen_parts.h"

namespace sample {
namespace {

struct KeyPlace {
  float column, row;
  const char* letter;  ///< null: an arrow, which points away from the middle one of the lower row
};
// Indexed by Key, so the order is that of the enum. The four arrows stand first because kArrows is
// read with the same number.
constexpr KeyPlace kKeys[kKeyCount] = {{1, 0, nullptr}, {0, 1, nullptr}, {1, 1, nullptr},
                                       {2, 1, nullptr}, {3.6f, 0, "A"},  {4.6f, 0, "S"},
                                       {4.1f, 1, "Z"},  {5.1f, 1, "X"},  {6.1f, 1, "C"}};
constexpr Vector3 kArrows[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};

/// How far inside the arrow or the letter a point lies, from the middle of the key.
float DepthInSign(Key key, float x, float y) {
  if (const char* const letter = kKeys[int(key)].letter) {
    constexpr float kScale = 0.17f;
    return kScale * DepthInText(letter, x / kScale + TextWidth(letter) / 2, y / kScale + kLetterHeight / 2);
  }
  const Vector3 arrow = kArrows[int(key)];
  const float along = x * arrow.x + y * arrow.y, across = std::abs(x * arrow.y - y * arrow.x);
  // A triangle with its base 5 behind the middle and its tip 7 ahead. Its sides slant at 45
  // degrees, so 0.7, about 1 / sqrt(2), turns the sum into a distance.
  return std::min(along + 5, (7 - along - across) * 0.7f);
}

Painting::Pixel PaintKey(Key key, float x, float y, const Light& light, const Light& sign) {
  constexpr float kHalf = kKeySize / 2.f - 1.5f, kCorner = 5;
  const float right = std::max(std::abs(x) - kHalf + kCorner, 0.f), down = std::max(std::abs(y) - kHalf + kCorner, 0.f);
  // Depth in a square with round corners, at most 5. At x = 16.5, y = 0, right is 5 and the depth
  // 0: the edge.
  const float depth = kCorner - std::hypot(right, down);
  const Light top = light * (1.3f - 0.02f * y);
  const Light face = Mix(light * 2.4f, top, Ramp(0.8f, 2.2f, depth));
  return {Mix(face, sign, Ramp(-0.7f, 0.7f, DepthInSign(key, x, y))), Ramp(-0.6f, 0.6f, depth)};
}

}  // namespace

Vector3 PlaceOfKey(Key key) {
  const KeyPlace& place = kKeys[int(key)];
  return {(place.column + 0.5f) * kKeySize, (place.row + 0.5f) * kKeySize};
}

Painting PaintKeyboard() {
  return {kKeyboardWidth, kKeyboardHeight, [](float x, float y) -> Painting::Pixel {
            for (int key = 0; key < kKeyCount; ++key) {
              const Vector3 middle = PlaceOfKey(Key(key));
              const float right = x - middle.x, down = y - middle.y;
              if (std::max(std::abs(right), std::abs(down)) > kKeySize / 2.f) continue;
              return PaintKey(Key(key), right, down, {0.05f, 0.055f, 0.09f}, kWhite);
            }
            return {{}, 0};
          }};
}

Painting PaintLitKey(Key key) {
  return {kKeySize, kKeySize, [=](float x, float y) {
            return PaintKey(key, x - kKeySize / 2.f, y - kKeySize / 2.f, kAmber, {0.02f, 0.01f, 0.01f});
          }};
}

}  // namespace sample
