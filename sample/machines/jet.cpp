/*
 * Paints two pictures without a graphics card: a jet and the trail behind it. For the jet,
 * aircraft models become one list of triangles in a common frame; each is drawn into a grid of
 * samples that keeps the nearest surface, shaded at once, and the grid is then averaged down to
 * pixels. Depth alone decides what is visible, so the triangles need no sorting, but they must all
 * be drawn before a pixel is asked for. The trail has no geometry: its colour and cover are a
 * formula of the place in the picture.
 */
#include "sample/machines/jet.h"

#include <array>
#include <limits>

#include "sample/machines/aircraft.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

struct Triangle {
  std::array<Vector3, 3> corners, normals;
  uint32_t material;  ///< an AircraftMaterial
};

/// The player's aircraft. x points forwards, y up and z to the right, in metres.
std::vector<Triangle> MakeJet() {
  constexpr float kMiddle = -1.1f, kSweep = 0.45f;
  std::vector<Triangle> triangles;
  // Appends a model to the list. The side is 1 or -1; -1 turns the part by half a turn around the
  // long axis instead of mirroring it, so one wing model serves both sides and its normals stay
  // right.
  const auto add = [&triangles](const Model& model, float joint, float side, float sweep) {
    const auto turn = [=](const title::Vec3& v) {
      // The model's -z becomes forwards. With a sweep of 0.45, a point one metre out along -x ends
      // 0.43 m further back and 0.90 m to the left, or to the right if the side is -1.
      const float forwards = v.x * std::sin(sweep) - v.z * std::cos(sweep);
      return Vector3{forwards, side * v.y, side * (v.x * std::cos(sweep) + v.z * std::sin(sweep))};
    };
    for (const Mesh& mesh : model.meshes) {
      // Three indices make a triangle, so their number must be a multiple of three.
      for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        Triangle& triangle = triangles.emplace_back(Triangle{.material = mesh.material});
        for (int k = 0; k < 3; ++k) {
          const MeshVertex& vertex = mesh.vertices[mesh.indices[i + k]];
          triangle.corners[k] = turn(vertex.position) + Vector3{kMiddle, 0, joint};
          // Normals are directions: they turn with the part but must not take the shift that the
          // corners get.
          triangle.normals[k] = turn(vertex.normal);
        }
      }
    }
  };
  const std::vector<Model> models = MakeAircraft(kSwallow).models;
  add(models[kBody], 0, 1, 0);
  add(models[kWing], -kWingJoint, 1, kSweep);
  add(models[kWing], kWingJoint, -1, kSweep);
  return triangles;
}

// Keeps the sine and cosine of an angle in radians, because ToView needs them again for every
// corner and normal.
struct Turn {
  float sine, cosine;
  explicit Turn(float angle) : sine(std::sin(angle)), cosine(std::cos(angle)) {}
};

/// From the model to the picture: x to the right, y up, z away from the viewer.
Vector3 ToView(Vector3 v) {
  static const Turn bank(0.80f), climb(0.16f), heading(0.42f);
  // Bank around x, climb around z, then heading around y: turns don't commute, so another order
  // gives another pose. The nose (1, 0, 0) ends at about (0.90, 0.16, 0.40): to the right, a
  // little up and away from the viewer. Lengths are kept, so normals can pass through here too.
  v = {v.x, v.y * bank.cosine - v.z * bank.sine, v.y * bank.sine + v.z * bank.cosine};
  v = {v.x * climb.cosine - v.y * climb.sine, v.x * climb.sine + v.y * climb.cosine, v.z};
  v = {v.x * heading.cosine + v.z * heading.sine, v.y, v.z * heading.cosine - v.x * heading.sine};
  return {v.x, v.y, -v.z};
}

/// The sky all around. The sun is in front of the viewer, the night behind.
Light Surroundings(const Vector3& direction) {
  const float up = direction.y;
  // The angle around the vertical, zero nearly straight ahead; the 0.25 moves that zero a little
  // to the left.
  const float away = std::atan2(direction.x + 0.25f, direction.z);
  // Below the horizon the sky is folded down, at half the height and a quarter of the light, so
  // undersides aren't black.
  if (up < 0) return SkyLight(away, -up * 0.5f) * 0.25f;
  return SkyLight(away * 0.8f, up * 0.9f);
}

// The place and the normal are in the axes of ToView, in metres. The normal must have length 1 and
// face the viewer: the mirrored direction and the grazing term are the same for both signs, but
// the sun and the sky terms are not.
Light Shine(uint32_t material, const Vector3& at, const Vector3& normal) {
  if (material == kFire) return {16, 7, 3};
  constexpr Vector3 kView{0, 0, 1};
  // A plate that faces the viewer, with normal (0, 0, -1), mirrors the view to (0, 0, -1) and so
  // shows what is behind the viewer.
  const Vector3 mirrored = kView - normal * (2 * Dot(kView, normal));
  // 0 where the surface faces the viewer, 1 where it is seen edge on, which brightens the
  // outlines.
  const float grazing = std::pow(1 - std::abs(Dot(kView, normal)), 4.f);
  const Light around = Surroundings(Normalized(mirrored + at * 0.15f));  // flat plates are never quite flat
  if (material == kGlass) return Light{0.01f, 0.012f, 0.02f} + around * (0.35f + 0.65f * grazing);
  const Vector3 sun = Normalized({-0.85f, 0.30f, -0.12f});
  // The clamp must come before the squaring below, or surfaces turned away from the sun would be
  // lit as well.
  const float lit = std::max(Dot(normal, sun), 0.f);
  const Light sky = Mix(Light{0.10f, 0.035f, 0.05f}, Light{0.10f, 0.11f, 0.26f}, 0.5f + 0.5f * normal.y);
  return sky * 0.3f + Light{3.4f, 1.15f, 0.32f} * lit * lit + around * (0.55f + 0.9f * grazing);
}

/// Draws what is nearest, with several samples for each pixel.
class Camera {
 public:
  void Draw(const Triangle& triangle) {
    std::array<Vector3, 3> corners, normals;
    std::ranges::transform(triangle.corners, corners.begin(), ToSamples);
    std::ranges::transform(triangle.normals, normals.begin(), ToView);
    // The box around the triangle, cut to the grid below; this also keeps the index into the
    // samples in range.
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y});
    for (int y = std::max(int(top), 0); y <= std::min(int(bottom), kRows - 1); ++y) {
      for (int x = std::max(int(left), 0); x <= std::min(int(right), kColumns - 1); ++x) {
        const std::array<float, 3> weights = WeightsAt(corners, float(x), float(y));
        // Written as a negation so that weights that are not a number are skipped too; a plain
        // test for below 0 would let them through.
        if (!(*std::ranges::min_element(weights) >= 0)) continue;
        const auto mixed = [&](const std::array<Vector3, 3>& values) {
          return values[0] * weights[0] + values[1] * weights[1] + values[2] * weights[2];
        };
        Sample& sample = samples_[y * kColumns + x];
        // There is no perspective, so the same weights give the exact depth and place between the
        // corners.
        const Vector3 at = mixed(corners);
        // Tested before the costly shading. At equal depth the triangle drawn first stays.
        if (at.z >= sample.depth) continue;
        const Vector3 normal = Normalized(mixed(normals));
        // A positive z points away from the viewer; such normals are turned round, so both sides
        // of a thin plate can be seen.
        sample = {at.z, Shine(triangle.material, FromSamples(at), normal.z > 0 ? normal * -1 : normal)};
      }
    }
  }

  Painting Develop() const {
    return {kWidth, kHeight, [this](float x, float y) {
              // The cover first counts the samples that were hit and becomes a share at the end.
              // With 8 of 16 hit, the light is their mean and the cover 0.5, so edges get thinner
              // but not darker.
              Painting::Pixel pixel{{}, 0};
              for (int i = 0; i < kFine * kFine; ++i) {
                const int row = int(y) * kFine + i / kFine, column = int(x) * kFine + i % kFine;
                const Sample& sample = samples_[row * kColumns + column];
                if (sample.depth == kNothing) continue;
                pixel.light = pixel.light + sample.light;
                ++pixel.cover;
              }
              // Needs the count, so it must come before the division below. A pixel without hits
              // keeps no light and divides by nothing.
              if (pixel.cover > 0) pixel.light = pixel.light * (1 / pixel.cover);
              pixel.cover /= kFine * kFine;
              return pixel;
            }};
  }

 private:
  static constexpr int kWidth = 380, kHeight = 220, kFine = 4;  // each pixel is made of kFine x kFine samples
  static constexpr int kColumns = kWidth * kFine, kRows = kHeight * kFine;
  // 128 samples, or 32 pixels, to a metre: the picture is just under 12 m wide.
  static constexpr float kScale = 32 * kFine;  // samples to a metre
  // Marks a sample that nothing has hit, and is farther than any surface, so the first one always
  // wins.
  static constexpr float kNothing = std::numeric_limits<float>::max();

  struct Sample {
    float depth = kNothing;
    Light light;
  };

  static Vector3 ToSamples(const Vector3& place) {
    const Vector3 view = ToView(place);
    // Rows count downwards, hence the minus. The model's origin falls on sample (760, 440), and z
    // stays in metres as the depth.
    return {kColumns / 2 + view.x * kScale, kRows / 2 - view.y * kScale, view.z};
  }
  static Vector3 FromSamples(const Vector3& at) {
    // Undoes the scale only, not the turns of ToView.
    return {(at.x - kColumns / 2) / kScale, (kRows / 2 - at.y) / kScale, at.z};
  }
  /// How much each corner counts at this point; below 0 outside the triangle, and not a number if that has no area.
  static std::array<float, 3> WeightsAt(const std::array<Vector3, 3>& corners, float x, float y) {
    const auto area = [](const Vector3& a, const Vector3& b, const Vector3& c) {
      return (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    };
    const auto& [a, b, c] = corners;
    const Vector3 at{x, y, 0};
    // The area has a sign, and dividing by it makes the weights positive inside for both
    // directions of winding. For corners (0, 0), (4, 0), (0, 4) and the point (1, 1) it is 16, and
    // the weights are 8/16, 4/16 and 4/16.
    const float all = area(a, b, c);
    return {area(at, b, c) / all, area(a, at, c) / all, area(a, b, at) / all};
  }

  std::vector<Sample> samples_ = std::vector<Sample>(kColumns * kRows);
};

}  // namespace

Painting PaintJet() {
  Camera camera;
  for (const Triangle& triangle : MakeJet()) camera.Draw(triangle);
  return camera.Develop();
}

Painting PaintTrail() {
  constexpr int kLength = 1040, kHeight = 64;
  return {kLength, kHeight, [](float x, float y) -> Painting::Pixel {
            const float age = 1 - x / kLength;  // from the engines on
            const float width = 2.2f + 9 * age;
            // Depends on x alone, so a whole column moves together; the age keeps the fresh end in
            // the middle.
            const float drift = (Clouds(x * 0.012f, 0, 3) - 0.5f) * 16 * age;
            const float side = std::abs(y - kHeight / 2 - drift);
            const float wisps = Mix(1.f, 1.7f * Clouds(x * 0.03f, y * 0.16f, 4), Ramp(0, 0.5f, age));
            // A bell curve across the trail; the factor 1 - age lets the old end fade out instead
            // of being cut off.
            const float smoke = std::exp(-side * side / (width * width)) * wisps * (1 - age) * 0.95f;
            // Dies quickly: at a tenth of the length, 104 pixels from the engines, only 7% is
            // left.
            const float fire = std::exp(-side * 0.42f) * std::exp(-age * 26);
            const Light light = Mix(Light{1.0f, 0.42f, 0.26f}, Light{1.7f, 1.25f, 0.95f}, 1 - age);
            // The fire alone reaches 1 at the engines, and the smoke comes on top, hence the
            // clamp.
            return {light + Light{9, 3.2f, 0.8f} * fire, std::clamp(smoke + fire, 0.f, 1.f)};
          }};
}

}  // namespace sample
