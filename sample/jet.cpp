/*
 * Renders a small aircraft in software and paints the trail behind it, both as pictures with
 * transparency. PaintJet builds a Solid from bodies and wings in model space and passes its
 * triangles to a Camera, which keeps the nearest hit for each sample. Each hit is coloured at once
 * by Shine, which mirrors the surrounding sky. Develop then averages the samples into pixels, so
 * it has to come after the last Draw. PaintTrail needs none of this and computes each pixel from
 * its place alone.
 */
#include "sample/jet.h"

#include <array>
#include <limits>
#include <numbers>

#include "sample/dusk.h"

namespace sample {
namespace {

// The model: x points forwards, y up and z to the right, in metres.

enum class Surface { Metal, Glass, Fire };

// Corners and normals are in model space. A normal for each corner lets round bodies look smooth,
// while a plate repeats a single one.
struct Triangle {
  std::array<Vector3, 3> corners, normals;
  Surface surface;
};

class Solid {
 public:
  /// A cross-section of a body: an ellipse whose middle lies at `y`.
  struct Section {
    float x, y, halfWidth, halfHeight;
  };

  // Joins neighbouring sections by a ring of 40 quads, two triangles each: the ten sections of the
  // fuselage give 9 * 40 * 2 = 720. Fewer than two sections add nothing. The ends stay open, which
  // is why pointed bodies start with a tiny section.
  void AddBody(const std::vector<Section>& sections, float z = 0, Surface surface = Surface::Metal) {
    constexpr int kSides = 40;
    const auto corner = [&](size_t section, int side) -> Vector3 {
      // The section is limited to the last one because normal asks for the one behind it. Sides of
      // -1 or 41 need no such limit, as the angle simply goes round.
      const auto& [x, y, halfWidth, halfHeight] = sections[std::min(section, sections.size() - 1)];
      const float angle = float(side) / kSides * 2 * std::numbers::pi_v<float>;
      return {x, y + halfHeight * std::cos(angle), z + halfWidth * std::sin(angle)};
    };
    // Crosses the directions to the neighbours along and around the body; at an end the section
    // itself replaces the missing neighbour. The order of the sections decides whether the result
    // points in or out, which Camera::Draw evens out.
    const auto normal = [&](size_t section, int side) {
      const Vector3 along = corner(section + 1, side) - corner(section ? section - 1 : 0, side);
      const Vector3 around = corner(section, side + 1) - corner(section, side - 1);
      return Normalized(Cross(around, along));
    };
    for (size_t i = 0; i + 1 < sections.size(); ++i) {
      for (int side = 0; side < kSides; ++side) {
        const auto add = [&](std::array<std::pair<size_t, int>, 3> points) {
          Triangle triangle{.surface = surface};
          for (int k = 0; k < 3; ++k) {
            triangle.corners[k] = corner(points[k].first, points[k].second);
            triangle.normals[k] = normal(points[k].first, points[k].second);
          }
          triangles_.push_back(triangle);
        };
        add({{{i, side}, {i + 1, side}, {i + 1, side + 1}}});
        add({{{i, side}, {i + 1, side + 1}, {i, side + 1}}});
      }
    }
  }

  /// The front and rear end of a wing's root or tip.
  struct Chord {
    float front, rear, y, z;
    float thickness;
  };

  /// A wing and its mirror image.
  void AddWings(const Chord& root, const Chord& tip) {
    for (float side : {-1.f, 1.f}) {
      // A point on the chord, 0 at the front and 1 at the rear, raised by the thickness. The
      // wing's root runs from 2.3 to -5.2, so its ridge at 0.4 lies at x = -0.7 and at y = -0.05 +
      // 0.2 or -0.05 - 0.2.
      const auto ridge = [&](const Chord& chord, float part, float up) -> Vector3 {
        return {Mix(chord.front, chord.rear, part), chord.y + up * chord.thickness, chord.z * side};
      };
      for (float up : {-1.f, 1.f}) {
        // One plate from the front edge to the ridge and one from there to the rear edge, above
        // and below, give the wing a flat diamond as its profile.
        AddPlate(ridge(root, 0, 0), ridge(tip, 0, 0), ridge(tip, 0.4f, up), ridge(root, 0.4f, up), up);
        AddPlate(ridge(root, 0.4f, up), ridge(tip, 0.4f, up), ridge(tip, 1, 0), ridge(root, 1, 0), up);
      }
    }
  }

  const std::vector<Triangle>& Triangles() const { return triangles_; }

 private:
  void AddPlate(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float up) {
    Vector3 normal = Normalized(Cross(b - a, d - a));
    // Mirroring the wing reverses the order of the corners and with it the cross product, so the
    // sign is set by the side that the plate belongs to.
    if (normal.y * up < 0) normal = normal * -1;
    for (const auto& corners : {std::array{a, b, c}, std::array{a, c, d}}) {
      triangles_.push_back({corners, {normal, normal, normal}, Surface::Metal});
    }
  }

  std::vector<Triangle> triangles_;
};

Solid MakeJet() {
  Solid jet;
  jet.AddBody({{9.2f, -0.12f, 0.01f, 0.01f},
               {8.4f, -0.1f, 0.17f, 0.16f},
               {7, -0.03f, 0.38f, 0.36f},
               {5.4f, 0.03f, 0.55f, 0.55f},
               {3.6f, 0.05f, 0.78f, 0.68f},
               {1.5f, 0, 1.12f, 0.72f},
               {-1, -0.02f, 1.4f, 0.7f},
               {-4, 0, 1.42f, 0.62f},
               {-6.6f, 0.02f, 1.22f, 0.5f},
               {-7.4f, 0.02f, 1.05f, 0.42f}});
  jet.AddBody({{5.9f, 0.38f, 0.02f, 0.02f},
               {5.3f, 0.46f, 0.26f, 0.22f},
               {4.3f, 0.56f, 0.38f, 0.42f},
               {3.2f, 0.58f, 0.37f, 0.40f},
               {1.9f, 0.52f, 0.22f, 0.26f},
               {0.6f, 0.5f, 0.05f, 0.14f}},
              0, Surface::Glass);
  for (float side : {-0.62f, 0.62f}) {
    jet.AddBody({{-5.6f, 0, 0.5f, 0.5f}, {-7.6f, 0, 0.53f, 0.53f}, {-8.5f, 0, 0.42f, 0.42f}}, side);
    // A disc of fire just inside the nozzle, which ends at -8.5.
    jet.AddBody({{-8.35f, 0, 0.36f, 0.36f}, {-8.36f, 0, 0.01f, 0.01f}}, side, Surface::Fire);
  }
  jet.AddWings({5.4f, 0, -0.04f, 0.45f, 0.08f}, {1.4f, -1.2f, -0.04f, 1.75f, 0.05f});   // strakes
  jet.AddWings({2.3f, -5.2f, -0.05f, 1.1f, 0.2f}, {-3.2f, -5.0f, -0.1f, 5.9f, 0.03f});  // wings
  jet.AddWings({-5.0f, -8.1f, 0, 1.0f, 0.1f}, {-7.5f, -9.0f, -0.05f, 3.5f, 0.02f});     // tailplanes
  jet.AddWings({-3.4f, -7.2f, 0.3f, 1.0f, 0.0f}, {-6.5f, -8.1f, 2.9f, 2.05f, 0.0f});    // fins
  return jet;
}

// Sine and cosine of one angle, computed once and used for each point that ToView turns.
struct Turn {
  float sine, cosine;
  explicit Turn(float angle) : sine(std::sin(angle)), cosine(std::cos(angle)) {}
};

/// From the model to the picture: x to the right, y up, z away from the viewer.
Vector3 ToView(Vector3 v) {
  // Turns about x, then z, then y. Another order would give another pose. Nothing is shifted, so
  // the function serves directions such as normals as well as places.
  static const Turn bank(0.80f), climb(0.16f), heading(0.42f);
  v = {v.x, v.y * bank.cosine - v.z * bank.sine, v.y * bank.sine + v.z * bank.cosine};
  v = {v.x * climb.cosine - v.y * climb.sine, v.x * climb.sine + v.y * climb.cosine, v.z};
  v = {v.x * heading.cosine + v.z * heading.sine, v.y, v.z * heading.cosine - v.x * heading.sine};
  return {v.x, v.y, -v.z};
}

/// The sky all around. The sun is in front of the viewer, the night behind.
Light Surroundings(const Vector3& direction) {
  const float up = direction.y;
  const float away = std::atan2(direction.x + 0.25f, direction.z);
  // Below the horizon the sky is mirrored at half the height and a quarter of the light: a y of
  // -0.4 looks up the sky at 0.2.
  if (up < 0) return SkyLight(away, -up * 0.5f) * 0.25f;
  return SkyLight(away * 0.8f, up * 0.9f);
}

Light Shine(Surface surface, const Vector3& at, const Vector3& normal) {
  if (surface == Surface::Fire) return {16, 7, 3};
  constexpr Vector3 kView{0, 0, 1};
  // The line of sight, reflected by the surface, tells which part of the sky is seen in it.
  const Vector3 mirrored = kView - normal * (2 * Dot(kView, normal));
  // This is 0 where the surface faces the viewer and 1 where it is seen edge-on. At 60 degrees it
  // is still only 0.5 to the fourth, 0.0625, so the extra shine stays near the outlines.
  const float grazing = std::pow(1 - std::abs(Dot(kView, normal)), 4.f);
  const Light around = Surroundings(Normalized(mirrored + at * 0.09f));  // flat plates are never quite flat
  if (surface == Surface::Glass) return Light{0.01f, 0.012f, 0.02f} + around * (0.35f + 0.65f * grazing);
  const Vector3 sun = Normalized({-0.85f, 0.30f, -0.12f});
  // Faces turned away from the sun get 0 instead of negative light.
  const float lit = std::max(Dot(normal, sun), 0.f);
  const Light sky = Mix(Light{0.10f, 0.035f, 0.05f}, Light{0.10f, 0.11f, 0.26f}, 0.5f + 0.5f * normal.y);
  return sky * 0.3f + Light{3.4f, 1.15f, 0.32f} * lit * lit + around * (0.55f + 0.9f * grazing);
}

/// Draws what is nearest, with several samples for each pixel.
class Camera {
 public:
  // Fills a triangle by testing each sample in its bounding box, which is cut to the picture so
  // that parts outside can't reach past samples_.
  void Draw(const Triangle& triangle) {
    std::array<Vector3, 3> corners, normals;
    std::ranges::transform(triangle.corners, corners.begin(), ToSamples);
    std::ranges::transform(triangle.normals, normals.begin(), ToView);
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y});
    for (int y = std::max(int(top), 0); y <= std::min(int(bottom), kRows - 1); ++y) {
      for (int x = std::max(int(left), 0); x <= std::min(int(right), kColumns - 1); ++x) {
        const std::array<float, 3> weights = WeightsAt(corners, float(x), float(y));
        // Written as a negation, because a comparison with a weight that isn't a number is false:
        // triangles without area are skipped too.
        if (!(*std::ranges::min_element(weights) >= 0)) continue;
        const auto mixed = [&](const std::array<Vector3, 3>& values) {
          return values[0] * weights[0] + values[1] * weights[1] + values[2] * weights[2];
        };
        Sample& sample = samples_[y * kColumns + x];
        const Vector3 at = mixed(corners);
        // Comes before the shading, so hidden samples cost little. At equal depth the first one
        // stays, as with the two faces of the fins, which have no thickness.
        if (at.z >= sample.depth) continue;
        const Vector3 normal = Normalized(mixed(normals));
        // Shine expects metres, hence the way back from samples. As z points away from the viewer,
        // a normal with positive z is turned round, so either winding of a triangle works.
        sample = {at.z, Shine(triangle.surface, FromSamples(at), normal.z > 0 ? normal * -1 : normal)};
      }
    }
  }

  Painting Develop() const {
    return {kWidth, kHeight, [this](float x, float y) {
              Painting::Pixel pixel{{}, 0};
              for (int i = 0; i < kFine * kFine; ++i) {
                const int row = int(y) * kFine + i / kFine, column = int(x) * kFine + i % kFine;
                const Sample& sample = samples_[row * kColumns + column];
                if (sample.depth == kNothing) continue;
                pixel.light = pixel.light + sample.light;
                // Light is averaged over the samples that were hit, and cover over all 16. With 4
                // hits the pixel keeps the full colour at a cover of 0.25, so edges don't darken.
                ++pixel.cover;
              }
              if (pixel.cover > 0) pixel.light = pixel.light * (1 / pixel.cover);
              pixel.cover /= kFine * kFine;
              return pixel;
            }};
  }

 private:
  static constexpr int kWidth = 380, kHeight = 220, kFine = 4;  // each pixel is made of kFine x kFine samples
  static constexpr int kColumns = kWidth * kFine, kRows = kHeight * kFine;
  // That is 19 pixels to a metre. The model reaches from 9.2 to -9, which is about 346 pixels
  // before it is turned and fits into 380.
  static constexpr float kScale = 19 * kFine;  // samples to a metre
  static constexpr float kNothing = std::numeric_limits<float>::max();

  struct Sample {
    float depth = kNothing;
    Light light;
  };

  static Vector3 ToSamples(const Vector3& place) {
    const Vector3 view = ToView(place);
    // The model's origin goes to the middle of the picture, and y is reversed because rows count
    // downwards. Depth stays in metres; FromSamples undoes the rest.
    return {kColumns / 2 + view.x * kScale, kRows / 2 - view.y * kScale, view.z};
  }
  static Vector3 FromSamples(const Vector3& at) {
    return {(at.x - kColumns / 2) / kScale, (kRows / 2 - at.y) / kScale, at.z};
  }
  /// How much each corner counts at this point; below 0 outside the triangle, and not a number if that has no area.
  static std::array<float, 3> WeightsAt(const std::array<Vector3, 3>& corners, float x, float y) {
    const auto area = [](const Vector3& a, const Vector3& b, const Vector3& c) {
      // Twice the area, with a sign for the direction of the corners. WeightsAt divides by the
      // whole triangle's area, so this sign cancels out and the weights add up to 1.
      return (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    };
    const auto& [a, b, c] = corners;
    const Vector3 at{x, y, 0};
    const float all = area(a, b, c);
    return {area(at, b, c) / all, area(a, at, c) / all, area(a, b, at) / all};
  }

  std::vector<Sample> samples_ = std::vector<Sample>(kColumns * kRows);
};

}  // namespace

Painting PaintJet() {
  Camera camera;
  const Solid jet = MakeJet();
  std::ranges::for_each(jet.Triangles(), [&](const Triangle& triangle) { camera.Draw(triangle); });
  return camera.Develop();
}

Painting PaintTrail() {
  constexpr int kLength = 1040, kHeight = 64;
  return {kLength, kHeight, [](float x, float y) -> Painting::Pixel {
            // The engine is at the right edge, where age is 0. Towards x = 0 it grows to 1, and
            // the trail widens from 2.2 to 11.2.
            const float age = 1 - x / kLength;  // from the engines on
            const float width = 2.2f + 9 * age;
            const float drift = (Clouds(x * 0.012f, 0, 3) - 0.5f) * 16 * age;
            const float side = std::abs(y - kHeight / 2 - drift);
            const float wisps = Mix(1.f, 1.7f * Clouds(x * 0.03f, y * 0.16f, 4), Ramp(0, 0.5f, age));
            // A bell curve across the trail. The factor 1 - age brings the smoke to nothing at the
            // left edge, so it doesn't end abruptly.
            const float smoke = std::exp(-side * side / (width * width)) * wisps * (1 - age) * 0.95f;
            // Fire dies out fast: 104 pixels from the engine, at age 0.1, exp(-2.6) leaves about 7
            // percent.
            const float fire = std::exp(-side * 0.42f) * std::exp(-age * 26);
            const Light light = Mix(Light{1.0f, 0.42f, 0.26f}, Light{1.7f, 1.25f, 0.95f}, 1 - age);
            // Near the engine smoke and fire together exceed 1, up to about 1.95 in the middle,
            // hence the clamp.
            return {light + Light{9, 3.2f, 0.8f} * fire, std::clamp(smoke + fire, 0.f, 1.f)};
          }};
}

}  // namespace sample
