// Threads between two edges, and stars of different sizes.
#include <algorithm>
#include <cmath>

#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

const Vec4 kTop{0.03f, 0.04f, 0.10f, 1}, kBottom{0.16f, 0.12f, 0.28f, 1};

struct Line {
  Vec2 from, to;
  Vec4 color;
};

/// Straight threads whose ends move along two edges wrap a curve.
const std::vector<Line>& Threads() {
  // Both ends are included, so 61 steps give 122 threads. The first runs straight down from (40.5,
  // 40.5), the last of its family along the bottom to (940.5, 680.5). The second family is the
  // first turned by half a circle. The halves put ends on pixel centers.
  static const std::vector<Line> lines = [] {
    constexpr int kCount = 60;
    std::vector<Line> threads;
    for (int i = 0; i <= kCount; ++i) {
      const float way = float(i) / kCount;
      const Vec4 color = Rainbow(0.45f + 0.5f * way);
      threads.push_back({{40.5f, 40.5f + 640 * way}, {40.5f + 900 * way, 680.5f}, color});
      threads.push_back({{1239.5f, 680.5f - 640 * way}, {1239.5f - 900 * way, 40.5f}, color});
    }
    return threads;
  }();
  return lines;
}

struct Star {
  Vec2 center;
  float size;
};
const std::vector<Star>& Stars() {
  static const std::vector<Star> stars = [] {
    std::vector<Star> scattered;
    for (int i = 1; i <= 240; ++i) {
      const float x = std::fmod(i * 0.7548777f, 1.f) * kWidth, y = std::fmod(i * 0.5698403f, 1.f) * kHeight;
      // Centers in the middle of a pixel and odd sizes make a star cover whole pixels. Where both
      // rules fit, as for 80, the size is 5.
      scattered.push_back({{std::floor(x) + 0.5f, std::floor(y) + 0.5f}, i % 16 == 0 ? 5.f : i % 5 == 0 ? 3.f : 1.f});
    }
    return scattered;
  }();
  return stars;
}
const Vec4 kStarlight{1, 0.95f, 0.82f, 1};

void DrawLines() {
  DrawGradient(kTop, kBottom);
  // The point size can't change between begin and end, so each size gets its own batch. A size
  // that `Stars` uses but this list lacks would not be drawn.
  for (float size : {1, 3, 5}) {
    GfxSetPointSizeState(size);
    GfxBegin(kGfxPoints);
    GfxColor4f(kStarlight.x, kStarlight.y, kStarlight.z, 1);
    for (const Star& star : Stars()) {
      if (star.size == size) GfxVertex3f(star.center.x, star.center.y, 0);
    }
    GfxEnd();
  }
  GfxBegin(kGfxLines);
  for (const auto& [from, to, color] : Threads()) {
    for (const Vec2& end : {from, to}) {
      GfxColor4f(color.x, color.y, color.z, 1);
      GfxVertex3f(end.x, end.y, 0);
    }
  }
  GfxEnd();
}

/// A line takes one pixel of each column, or of each row if it is steep.
bool IsOn(const Line& line, float x, float y) {
  // Dividing by the longer side avoids a division by zero, as long as the line has a length. For
  // the upright thread at 40.5, y = 360.5 gives part 0.5 and column 40.
  const Vec2 way = line.to - line.from;
  const bool isSteep = std::abs(way.y) > std::abs(way.x);
  const float part = isSteep ? (y - line.from.y) / way.y : (x - line.from.x) / way.x;
  if (part < 0 || part > 1) return false;
  return isSteep ? std::floor(line.from.x + part * way.x) == std::floor(x)
                 : std::floor(line.from.y + part * way.y) == std::floor(y);
}

Vec4 LookAtLines(float x, float y) {
  const std::vector<Line>& lines = Threads();
  // Searched from the back, because the thread drawn last lies on top. Stars come after, since
  // threads are drawn over them.
  const auto line = std::find_if(lines.rbegin(), lines.rend(), [=](const Line& it) { return IsOn(it, x, y); });
  if (line != lines.rend()) return line->color;
  const std::vector<Star>& stars = Stars();
  const bool isStar = std::any_of(stars.begin(), stars.end(), [=](const Star& star) {
    return std::max(std::abs(x - star.center.x), std::abs(y - star.center.y)) < star.size / 2;
  });
  return isStar ? kStarlight : Mix(kTop, kBottom, y / kHeight);
}

}  // namespace

// With one sample a pixel is either covered or not, which is what `IsOn` answers.
const Scene kLines{"lines_and_points", DrawLines, LookAtLines, kGfxOneSample};

}  // namespace gallery
