// What the screens of the sample game are made of: shapes, words in the letters of the title, and panels that come and
// go as the title's screens play them.
#pragma once

#include <string_view>

#include "sample/painting.h"
#include "sample/writers/sprite_writer.h"

namespace sample {

constexpr float kMiddleX = kScreenWidth / 2, kMiddleY = kScreenHeight / 2;

constexpr Light kIce{1.2f, 1.8f, 2.6f}, kCyan{0.1f, 3, 5}, kAmber{9, 3, 0.2f}, kRed{24, 1.2f, 0.6f};

enum class Shape { Sky, Shade, Spark, Ring, Bar };

/// Parts whose pictures lie in one bank.
class ScreenParts {
 public:
  explicit ScreenParts(int bank) : bank_(bank) {}

  /// With its middle at this place.
  Animation Show(Shape shape, float x, float y, float width, float height) const;
  Animation Write(std::string_view word, float x, float y, float size = 1) const;
  /// With its left end there.
  Animation WriteFrom(std::string_view word, float x, float y, float size) const;
  Animation Backdrop() const;

 private:
  int bank_;
};

/// A mark that shows before any sky: bright, with a dark rim. `depth` says how far inside it a point lies.
inline Painting::Pixel Rimmed(const Light& light, float depth) {
  return {Mix(Light{}, light, Ramp(-0.6f, 0.6f, depth)), 0.95f * Ramp(-3.2f, -1, depth)};
}

/// A picture of this size, with its middle at this place.
Animation PlacePicture(int32_t picture, float width, float height, float x, float y, float scale = 1);
/// A figure of the score.
Animation Figure(char digit, float x, float y, float scale);
/// From nine to nothing, in ten seconds.
Animation Countdown(const std::string& name, float x, float y);
inline Animation Faint(Animation animation, float opacity = 0.35f) {
  animation.opacity = opacity;
  return animation;
}
/// The first one lies on top. It slides in from the left and out to the right.
Animation Panel(const std::string& name, Animations content, float slide = 60);
/// Turns around what is chosen. It can open, and then goes on.
Animation PointingRing(const std::string& name, float size);
/// A point of a screen that is known by its name.
inline Animation Node(const std::string& name, float x, float y) { return {.name = name, .x = x, .y = y}; }

}  // namespace sample
