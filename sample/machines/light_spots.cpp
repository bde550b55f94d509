// Spots of light: those that the sun throws into the lens, which are measured in pixels, an alarm, and mist.
#include <numbers>

#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

/// How strong the light is at a distance from the middle.
using Rings = std::vector<Vec2>;

/// Flat, around the z axis.
Model MakeSpot(const Rings& rings, const Vec3& color, int sides = 40) {
  // Each ring is a radius and the light there, listed from the middle outwards. Neighbours are
  // joined by a band of faces, and the light goes into the alpha of the corners, so it changes
  // evenly from ring to ring.
  MeshBuilder spot(0);
  const auto at = [sides](float radius, int side) -> Vec3 {
    const float angle = kCircle * float(side) / float(sides);
    return {radius * std::cos(angle), radius * std::sin(angle), 0};
  };
  // Starts with the second ring, as each band needs the one before; fewer than two rings give no
  // faces.
  for (size_t ring = 1; ring < rings.size(); ++ring) {
    const float inner = rings[ring - 1].x, outer = rings[ring].x;
    for (int side = 0; side < sides; ++side) {
      const Vec3 corners[] = {at(outer, side), at(outer, side + 1), at(inner, side + 1), at(inner, side)};
      // At radius 0 the two inner corners are the same point. They come last in the list, so
      // leaving one out makes a proper triangle.
      spot.AddFace(std::span(corners).first(inner > 0 ? 4 : 3), {0, 0, 1});
    }
  }
  spot.MapColor([&](const MeshVertex& vertex) -> Vec4 {
    const float radius = title::Length(vertex.position);
    // Sine and cosine leave small errors in the radius, so the nearest ring is taken instead of an
    // equal one. In a disc of radius 22 a corner at 21.999 finds the ring at 22 and gets no light.
    const auto nearest =
        std::ranges::min_element(rings, {}, [radius](const Vec2& ring) { return std::abs(ring.x - radius); });
    return {color.x, color.y, color.z, nearest->y};
  });
  return {{}, {MakeLight()}, {spot.Finish()}};
}

Model MakeDisc(float radius, float light, const Vec3& color) {
  // Brightest just inside the edge: MakeDisc(22, 0.1f) has 0.07 in the middle, 0.13 at 20.9 and 0
  // at 22.
  return MakeSpot({{0, light * 0.7f}, {radius * 0.8f, light}, {radius * 0.95f, light * 1.3f}, {radius, 0}}, color);
}
Model MakeGlow(float radius, float light, const Vec3& color) {
  // Falls steeply at first and then slowly, in four straight pieces that stand for a curve.
  return MakeSpot({{0, light},
                   {radius * 0.08f, light * 0.7f},
                   {radius * 0.2f, light * 0.35f},
                   {radius * 0.45f, light * 0.12f},
                   {radius, 0}},
                  color);
}
Model MakeRing(float radius, float width, float light, const Vec3& color) {
  // The width must stay below the radius, so that the middle is left open. MakeRing(250, 50) rises
  // from nothing at 200 to full light at 250 and is gone at 275.
  return MakeSpot({{radius - width, 0}, {radius, light}, {radius + width / 2, 0}}, color, 72);
}

/// Thin beams that cross in the middle.
Model MakeStar(int beams, float length, float width, float light, const Vec3& color) {
  MeshBuilder star(0);
  for (int i = 0; i < beams; ++i) {
    // Half a circle is enough, because each beam reaches out to both sides. The 0.2 tilts the
    // star: with 7 beams the first lies 5 degrees off the horizontal.
    const float angle = std::numbers::pi_v<float> * (float(i) + 0.2f) / float(beams);
    const float reach = i % 2 ? length * 0.6f : length;
    const Vec3 along{std::cos(angle), std::sin(angle), 0}, aside{-along.y * width, along.x * width, 0};
    for (const float side : {1.f, -1.f}) {
      // A thin triangle whose base goes through the middle; the one for the other side shares that
      // base.
      const Vec3 corners[] = {aside, along * (reach * side), -aside};
      star.AddFace(corners, {0, 0, 1});
    }
  }
  star.MapColor([&](const MeshVertex& vertex) -> Vec4 {
    // Base corners are one width from the middle, tips far beyond two, so this tells them apart. A
    // beam must therefore reach further than twice its width.
    return {color.x, color.y, color.z, title::Length(vertex.position) > 2 * width ? 0 : light};
  });
  return {{}, {MakeLight()}, {star.Finish()}};
}

}  // namespace

std::vector<Model> MakeFlares() {
  constexpr Vec3 kSun{1, 0.9f, 0.7f}, kBlue{0.4f, 0.6f, 1}, kGreen{0.4f, 1, 0.6f}, kRed{1, 0.45f, 0.3f},
      kViolet{0.75f, 0.45f, 1};
  return {MakeGlow(330, 0.75f, kSun), MakeStar(7, 420, 5, 0.5f, kSun), MakeDisc(22, 0.1f, kGreen),
          MakeDisc(48, 0.05f, kBlue), MakeDisc(14, 0.14f, kRed),       MakeDisc(30, 0.07f, kViolet),
          MakeDisc(9, 0.16f, kSun),   MakeDisc(38, 0.06f, kGreen),     MakeDisc(72, 0.04f, kBlue),
          MakeDisc(18, 0.1f, kRed),   MakeDisc(95, 0.035f, kViolet),   MakeDisc(26, 0.08f, kBlue),
          MakeDisc(130, 0.03f, kSun)};
}

std::vector<Model> MakeFlareRings() {
  constexpr Vec3 kWarm{1, 0.6f, 0.35f}, kCold{0.35f, 0.6f, 1};
  return {MakeRing(250, 50, 0.1f, kWarm), MakeRing(20, 5, 0.12f, kCold),  MakeRing(55, 9, 0.06f, kWarm),
          MakeRing(34, 6, 0.08f, kCold),  MakeRing(80, 12, 0.05f, kWarm), MakeRing(190, 30, 0.05f, kCold)};
}

std::vector<Model> MakeBeacon() {
  constexpr Vec3 kAlarm{1, 0.12f, 0.05f}, kHeat{1, 0.75f, 0.6f};
  Model heart = MakeSpot({{0, 1}, {1, 0.8f}, {1.6f, 0}}, kHeat),
        halo = MakeSpot({{0, 0.9f}, {3, 0.4f}, {11, 0}}, kAlarm);
  MeshBuilder beams(0);
  constexpr float kLength = 70, kWidth = 7;
  for (const float side : {-1.f, 1.f}) {
    // Two flat triangles that meet in the middle and open in opposite directions, each 70 long and
    // 14 wide at its end.
    const Vec3 corners[] = {{0, 0, 0}, {kWidth, 0, side * kLength}, {-kWidth, 0, side * kLength}};
    beams.AddFace(corners, {0, 1, 0});
  }
  beams.MapColor([=](const MeshVertex& vertex) -> Vec4 {
    // Comparing with 0 works because that corner is written as 0, not calculated.
    return {kAlarm.x, kAlarm.y, kAlarm.z, vertex.position.z == 0 ? 0.7f : 0};
  });
  // The empty model holds the third place, so that the halo is the fourth.
  return {heart, {{}, {MakeLight()}, {beams.Finish()}}, {}, halo};
}

/// A bank of mist that stands upright.
Model MakeMistBank() {
  constexpr float kWidth = 260, kHeight = 70;
  // Made as a circle of radius 1 and stretched afterwards, since MakeSpot finds the light by the
  // radius. The result is an ellipse 520 wide and 140 high that keeps the light of the circle.
  Model mist = MakeSpot({{0, 0.1f}, {0.3f, 0.085f}, {0.6f, 0.04f}, {1, 0}}, {0.9f, 0.95f, 1});
  for (MeshVertex& vertex : mist.meshes[0].vertices) {
    vertex.position = {vertex.position.x * kWidth, vertex.position.y * kHeight, 0};
  }
  return mist;
}

}  // namespace sample
