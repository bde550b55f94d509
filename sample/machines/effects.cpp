// The pictures of smoke, fire, water and sparks. Effects color them.
#include "sample/pictures.h"
#include "title/engine/effects/effect_pictures.h"

namespace sample {
namespace {

constexpr int kSize = 128, kFireSize = 96;
constexpr Light kSnow{1, 1, 1};

/// `paint(x, y)` with places from -1 to 1 around the middle.
template <class Paint>
Painting PaintAround(int size, const Paint& paint) {
  // Column 0 becomes -1 and the middle column 0. Rows run downwards, so positive y is the lower
  // half in the painters below.
  return {size, size,
          [&](float x, float y) -> Painting::Pixel { return paint(2 * x / float(size) - 1, 2 * y / float(size) - 1); }};
}

/// Clouds that are bent by others, so that they look as if they rolled. From 0 to 1, mostly around a half.
float Billows(float x, float y, float time = 0) {
  // Time moves the two bends along different axes, and the last clouds once more, so that the
  // shape changes from within instead of sliding past. The constants keep the three lookups in
  // different parts of the pattern.
  const float bendX = Clouds(x * 2 + 7 + time, y * 2 + 3, 3), bendY = Clouds(x * 2 + 31, y * 2 + 19 - time, 3);
  return Clouds(x * 2.5f + 3 * bendX + 40, y * 2.5f + 3 * bendY + 60 + time, 4);
}

/// Soft, because it is mostly seen from far away.
float Puffs(float x, float y) {
  const float bend = Clouds(x * 1.5f + 7, y * 1.5f + 3, 2);
  return Clouds(x * 1.8f + 2 * bend + 40, y * 1.8f + 2 * bend + 60, 2);
}

/// How thick smoke is: below 0 there is none.
float SmokeAt(float x, float y) { return 1 - std::hypot(x, y) + 1.1f * (Puffs(x, y) - 0.5f); }

Painting PaintSmoke() {
  return PaintAround(kSize, [](float x, float y) -> Painting::Pixel {
    // The second ramp brings the opacity to 0 at distance 1, however far the puffs reach, so that
    // the edges of the square never show.
    return {kSnow * (0.5f + 0.45f * Ramp(0.3f, 0.7f, Puffs(x, y))),
            Ramp(0.05f, 0.8f, SmokeAt(x, y)) * Ramp(1, 0.75f, std::hypot(x, y))};
  });
}

/// How thick a cloud is: flat below, with heaps above.
float CloudAt(float x, float y, int number) {
  // The number shifts the lookup to another part of the pattern, which makes each cloud different.
  const float shift = 23 * float(number), bend = Clouds(x * 1.3f + shift, y * 1.3f + 5, 2);
  const float heaps = Clouds(x * 2.2f + 1.5f * bend + shift, y * 2.6f + 1.5f * bend + 9, 4);
  // Below the middle, height counts 1.7 times. Without heaps the cloud would end at 0.59 there but
  // at 0.87 above, which makes its base flat.
  const float distance = std::hypot(x * 1.05f, y > 0 ? y * 1.7f : y * 1.15f);
  return 1 - distance + 1.2f * (heaps - 0.55f);
}
Painting PaintClouds(int number) {
  return PaintAround(kSize, [number](float x, float y) -> Painting::Pixel {
    const float cloud = CloudAt(x, y, number);
    // The underside is the darkest, at 0.27, and the light rises to 0.57 towards the top.
    return {kSnow * (0.27f + 0.3f * Ramp(0.4f, -0.6f, y)), Ramp(0.02f, 0.55f, cloud) * Ramp(1, 0.8f, std::hypot(x, y))};
  });
}

/// As lit quads have it: red to the left, green upwards, blue away from the eye.
Painting PaintRelief(const std::function<float(float x, float y)>& thickness) {
  return PaintAround(kSize, [&thickness](float x, float y) -> Painting::Pixel {
    constexpr float kStep = 0.08f, kDepth = 0.2f;
    const auto slope = [&](float dx, float dy) {
      // The difference across two steps, divided by their length. The thickness is taken as height
      // towards the eye.
      return kDepth * (thickness(x + dx, y + dy) - thickness(x - dx, y - dy)) / (2 * kStep);
    };
    // The slopes go in without a change of sign. Where the thickness rises to the right, the
    // surface leans to the left, which is where red points; where it rises downwards, it leans
    // upwards, as green does.
    const Vector3 normal = Normalized({slope(kStep, 0), slope(0, kStep), -1});
    // Brings -1 to 1 into 0 to 1. A flat place has the normal (0, 0, -1) and becomes (0.5, 0.5,
    // 0).
    return {Numbers(normal * 0.5f + Vector3{0.5f, 0.5f, 0.5f})};
  });
}
Painting PaintCloudRelief(int number) {
  // Doubled thickness doubles the slopes, so the heaps stand out more. It must be the same number
  // as in PaintClouds, or the light wouldn't fit the shape.
  return PaintRelief([number](float x, float y) { return 2 * CloudAt(x, y, number); });
}

Painting PaintGlow() {
  return PaintAround(64, [](float x, float y) -> Painting::Pixel {
    // A narrow core within a wide halo. In the middle they add up to 1.4 and are cut to 1. At
    // distance 1 the halo would still have 0.009, enough for a visible edge, so the ramp takes it
    // to 0.
    const float distance = std::hypot(x, y);
    return {kWhite,
            std::min(1.f, 0.9f * std::exp(-14 * distance * distance) + 0.5f * std::exp(-4 * distance * distance)) *
                Ramp(1, 0.7f, distance)};
  });
}

Painting PaintRing() {
  return PaintAround(kSize, [](float x, float y) -> Painting::Pixel {
    const float distance = std::hypot(x, y);
    // The billows make the rim uneven by 0.025 either way. With the 0.08 of falloff outside, it
    // ends at 0.985 at most, still within the picture.
    const float edge = 0.88f + 0.05f * (Billows(x, y) - 0.5f);
    // The ninth power keeps the inside nearly empty: halfway to the edge, the light is 0.002.
    const float light = distance < edge ? std::pow(distance / edge, 9.f) : Ramp(edge + 0.08f, edge, distance);
    return {kWhite, light};
  });
}

/// Drops that fly away from the middle of the lower edge.
Painting PaintSpray() {
  return PaintAround(kSize, [](float x, float y) -> Painting::Pixel {
    // Height is 0 at the lower edge and 1 at the top. Angles are taken from a point 0.25 below
    // that edge, so the drops fan out from outside the picture.
    const float height = (1 - y) / 2, angle = std::atan2(x, height + 0.25f), distance = std::hypot(x, height + 0.25f);
    // The pattern changes faster with the angle than with the distance, which draws the drops out
    // along their flight.
    const float drops = Clouds(angle * 16 + 50, distance * 5, 3) + 0.35f * Clouds(angle * 40 + 80, distance * 16, 2);
    // The spray widens from a quarter of the half width at the bottom to all of it at the top, so
    // the divisor never gets to 0.
    const float body = Ramp(0.95f, 0.1f, std::abs(x) / (0.25f + 0.75f * height)) * Ramp(1, 0.5f, height);
    return {kSnow * 0.9f, Ramp(0.55f, 1.1f, drops * (0.55f + body)) * body * Ramp(0, 0.06f, height)};
  });
}

Painting PaintBand() {
  return PaintAround(32, [](float x, float y) -> Painting::Pixel {
    return {kWhite, Ramp(1, 0, std::abs(x)) * Ramp(1, 0.4f, std::abs(y))};
  });
}

/// Red and green say where to look for what is behind: a half is straight on.
Painting PaintWaves() {
  return PaintAround(64, [](float x, float y) -> Painting::Pixel {
    // The second lookup swaps the axes and shifts them, which makes the two directions differ.
    return {Numbers({Billows(x, y), Billows(y + 5, x), 0}), Ramp(1, 0.3f, std::hypot(x, y))};
  });
}

/// White heat becomes fire, and fire becomes smoke.
Painting::Pixel LookAtFire(float x, float y, float time) {
  // Values above 1 are meant: the hottest parts are far brighter than white.
  constexpr Shade kHeat[] = {{0, {0.03f, 0.025f, 0.025f}},  {0.25f, {0.12f, 0.05f, 0.03f}},
                             {0.45f, {1.2f, 0.25f, 0.03f}}, {0.65f, {5, 1.6f, 0.2f}},
                             {0.85f, {14, 8, 2.5f}},        {1, {30, 26, 15}}};
  const float billows = Billows(x, y, 0.9f * time), distance = std::hypot(x, y);
  // The root makes it grow quickly at first: from 0.45, half of the growth is done after a quarter
  // of the time.
  const float radius = 0.45f + 0.45f * std::sqrt(time);
  const float thickness = radius - distance + 0.9f * (billows - 0.5f);
  // Thick places stay hot longest. With billows of 0.5, the middle has a heat of 1.145 at the
  // start, 0.73 at half time, which is still fire, and 0.32 at 0.9, where it is turning to smoke.
  const float heat = 1.15f - 1.15f * time + 1.6f * (billows - 0.55f) + 0.5f * (thickness - 0.3f);
  // From 0.6 on, the whole ball fades. It isn't quite gone in the last frame, since the ramp ends
  // at 1.05 and time stays below 1.
  return {Gradient(kHeat, heat), Ramp(0, 0.22f, thickness) * Ramp(1, 0.85f, distance) * Ramp(1.05f, 0.6f, time)};
}

// Smoke and clouds come in pairs, a picture and a relief made from the same thickness. The frames
// of the fire are painted side by side in a single row and come with their count and size.
const Pictures kPictures{{title::kSmokeImage.first, {PaintSmoke}},
                         {title::kGlowImage.first, {PaintGlow}},
                         {title::kRingImage.first, {PaintRing}},
                         {title::kSprayImage.first, {PaintSpray}},
                         {title::kBandImage.first, {PaintBand}},
                         {title::kWavesImage.first, {PaintWaves}},
                         {title::kSmokeReliefImage.first, {[] { return PaintRelief(SmokeAt); }}},
                         {title::kCloudImages.first, {[] { return PaintClouds(0); }}},
                         {title::kCloudImages.first + 1, {[] { return PaintClouds(1); }}},
                         {title::kCloudImages.first + 2, {[] { return PaintClouds(2); }}},
                         {title::kCloudReliefImages.first, {[] { return PaintCloudRelief(0); }}},
                         {title::kCloudReliefImages.first + 1, {[] { return PaintCloudRelief(1); }}},
                         {title::kCloudReliefImages.first + 2, {[] { return PaintCloudRelief(2); }}},
                         {title::kFireImages.first,
                          {[] { return PaintFire(title::kFireImages.count, 1, kFireSize); }, title::kFireImages.count,
                           kFireSize, kFireSize}}};

}  // namespace

Painting PaintFire(int columns, int rows, int frameSize) {
  const float size = float(frameSize);
  const auto around = [=](float place) { return 2 * std::fmod(place, size) / size - 1; };
  return {columns * frameSize, rows * frameSize, [=](float x, float y) -> Painting::Pixel {
            // Counts the frames row by row; the whole-number divisions must come before the
            // multiplication. With 4 columns of 128, the point (300, 140) is in column 2 of row 1,
            // so it belongs to frame 6 at time 6 / 16, and its x within the frame is 2 * 44 / 128
            // - 1 = -0.31.
            const int frame = int(y) / frameSize * columns + int(x) / frameSize;
            return LookAtFire(around(x), around(y), float(frame) / float(columns * rows));
          }};
}

}  // namespace sample
