// A firework that bursts before the camera: beams that end in sparks, all of them flat.
#include "title/engine/effects/quads.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "gallery/scenes.h"
#include "gallery/shapes.h"
#include "gallery/solids.h"

using namespace title;

namespace gallery {
namespace {

constexpr float kHalfWidth = 0.035f, kSparkSize = 0.42f;

const Vec4 kSky{0.03f, 0.04f, 0.10f, 1}, kHorizon{0.16f, 0.12f, 0.22f, 1};

struct Beam {
  Vec3 start, end;
  Vec4 color;
};

/// The farthest first.
const std::vector<Beam>& Beams() {
  static const std::vector<Beam> beams = [] {
    constexpr int kCount = 90;
    constexpr float kGoldenAngle = 2.3999632f;
    const Vec3 center{0, 0, -9};
    std::vector<Beam> made;
    for (int i = 0; i < kCount; ++i) {
      const float height = 1 - (2 * i + 1.f) / kCount, radius = std::sqrt(1 - height * height);
      const Vec3 way{radius * std::cos(kGoldenAngle * i), height, radius * std::sin(kGoldenAngle * i)};
      made.push_back({center + way, center + way * 3.7f, Rainbow(height / 3 + 0.1f)});
    }
    std::ranges::sort(made, {}, [](const Beam& beam) { return +beam.end.z; });
    return made;
  }();
  return beams;
}

void DrawQuads() {
  DrawGradient(kSky, kHorizon);
  Camera({0, 0, 0}, {0, 0, -1}).Use();
  const auto draw = [](auto build, const auto& shape) {
    Vec3 corners[4];
    Vec4 colors[4];
    build({0, corners, colors}, shape);
    GfxBegin(kGfxQuads);
    GfxColor4f(colors[0].x, colors[0].y, colors[0].z, 1);
    for (const Vec3& corner : corners) GfxVertex3f(corner.x, corner.y, corner.z);
    GfxEnd();
  };
  for (const auto& [start, end, color] : Beams()) {
    draw(FacingBeamBuild, FacingBeam{start, end, kHalfWidth, color});
    draw(FacingQuadBuild, FacingQuad{end, {kSparkSize, kSparkSize}, std::numbers::pi_v<float> / 4, color});
  }
}

/// Whether a line of sight passes a beam as closely as it is wide.
bool Meets(const Vec3& sight, const Beam& beam) {
  const Vec3 way = beam.end - beam.start, across = Cross(sight, way);
  const float size = LengthSquared(across);
  const float along = Dot(Cross(beam.start, sight), across) / size;  // where it comes nearest
  return along > 0 && along < 1 && std::abs(Dot(beam.start, across)) < kHalfWidth * std::sqrt(size);
}

/// A spark is a square on its corner, in a plane at right angles to the way from the eye to its center.
bool MeetsSpark(const Vec3& sight, const Vec3& center) {
  const Vec3 place = sight * (LengthSquared(center) / Dot(sight, center)) - center;
  const Vec3 right = Vec3Normalize(Cross(center, {0, 1, 0})), up = Vec3Normalize(Cross(right, center));
  return std::abs(Dot(place, right)) + std::abs(Dot(place, up)) < kSparkSize * std::numbers::sqrt2_v<float> / 2;
}

Vec4 LookAtQuads(float x, float y) {
  const Vec3 sight{(x - kWidth / 2.f) / kHeight, (kHeight / 2.f - y) / kHeight, -1};
  Vec4 color = Mix(kSky, kHorizon, y / kHeight);
  for (const Beam& beam : Beams()) {
    if (Meets(sight, beam) || MeetsSpark(sight, beam.end)) color = beam.color;
  }
  return color;
}

}  // namespace

const Scene kQuads{"quads", DrawQuads, LookAtQuads};

}  // namespace gallery
