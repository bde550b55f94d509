/*
 * Builds the models and textures of five aircraft from a table of measurements. MakeAircraft turns
 * one row of the table into a bank: bodies and wings are shaped by MeshBuilder, then painted
 * through one projection from above, so that the plates and stripes line up across separate
 * models. PlanOf reads the same row for the places of nozzles, wing tips and the mount, which
 * keeps the actors in step with the meshes. Lengths are in metres, with the nose towards negative
 * z and the left side at negative x. The banks registered at startup call MakeAircraft when they
 * are built.
 */
#include "sample/machines/aircraft.h"

#include <cmath>
#include <utility>

#include "sample/painting.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/rotation.h"

namespace sample {
namespace {

using Profile = MeshBuilder::Profile;
using Section = MeshBuilder::Section;

// A profile gives x, y, the front and rear ends along z, and the thickness there. The surface
// spans the space between its two profiles.
struct Surface {
  Profile root, tip;
};

// One row holds the measurements for the models, the paint and the plan alike. Sections of bodies
// run from the nose to the tail, each with z, y and two radii.
struct Design {
  std::string name;
  int bank;
  Light color, darkColor, accent;
  std::vector<Section> body, canopy;
  std::vector<float> engines;  ///< how far to the right
  float engineRadius;
  std::vector<Surface> fixed;  ///< pairs; the first one, which holds the wing, ends in an edge
  Surface wing;                ///< the left one, from its joint on
  float mountPitch = 0;
};

// Where the engines end along z. MakeBody shapes the nozzles here and PlanOf reports the same
// place, so that flames start at the metal.
constexpr float kNozzle = 4.1f;

// The rows must stay in the order of the enum Aircraft, which serves as the index. The table is
// filled at startup and has to stand above kBanks, which reads it while it is being initialized
// itself.
const Design kDesigns[] = {
    {"swallow",
     5,
     {0.11f, 0.14f, 0.19f},
     {0.035f, 0.05f, 0.085f},
     {1.1f, 0.28f, 0.03f},
     {{-6.2f, -0.10f, 0.01f, 0.01f},
      {-5.7f, -0.09f, 0.12f, 0.11f},
      {-4.8f, -0.04f, 0.27f, 0.25f},
      {-3.7f, 0.03f, 0.40f, 0.39f},
      {-2.5f, 0.05f, 0.55f, 0.48f},
      {-1.0f, 0.02f, 0.80f, 0.50f},
      {0.6f, 0, 0.98f, 0.49f},
      {2.4f, 0, 0.98f, 0.43f},
      {3.8f, 0, 0.86f, 0.34f}},
     {{-4.0f, 0.33f, 0.02f, 0.02f},
      {-3.5f, 0.39f, 0.20f, 0.17f},
      {-2.8f, 0.46f, 0.28f, 0.31f},
      {-2.0f, 0.47f, 0.27f, 0.29f},
      {-1.1f, 0.43f, 0.16f, 0.19f},
      {-0.2f, 0.38f, 0.03f, 0.10f}},
     {-0.44f, 0.44f},
     0.38f,
     {{{0.3f, 0, -3.6f, 2.4f, 0.22f}, {2.15f, -0.02f, -0.7f, 1.9f, 0}},
      {{0.6f, 0, 2.5f, 4.3f, 0.10f}, {2.5f, -0.03f, 3.9f, 4.8f, 0.03f}},
      {{0.62f, 0.28f, 1.7f, 3.7f, 0.09f}, {1.25f, 1.75f, 3.3f, 4.3f, 0.03f}}},
     {{0.35f, 0, -0.75f, 1.15f, 0.13f}, {-3.3f, -0.02f, 0.65f, 1.35f, 0.03f}}},
    {"tern",
     10,
     {0.36f, 0.37f, 0.39f},
     {0.17f, 0.18f, 0.21f},
     {0.75f, 0.03f, 0.03f},
     {{-6.6f, 0, 0.01f, 0.01f},
      {-6.0f, 0, 0.11f, 0.10f},
      {-4.8f, 0.02f, 0.26f, 0.24f},
      {-3.4f, 0.06f, 0.42f, 0.42f},
      {-1.8f, 0.06f, 0.56f, 0.56f},
      {0.2f, 0.02f, 0.66f, 0.60f},
      {2.2f, 0, 0.62f, 0.56f},
      {3.9f, 0, 0.48f, 0.46f}},
     {{-4.5f, 0.27f, 0.02f, 0.02f},
      {-3.9f, 0.36f, 0.19f, 0.18f},
      {-3.0f, 0.47f, 0.27f, 0.30f},
      {-2.0f, 0.52f, 0.25f, 0.27f},
      {-0.8f, 0.49f, 0.13f, 0.17f},
      {0, 0.44f, 0.02f, 0.10f}},
     {0},
     0.44f,
     {{{0.3f, -0.1f, -1.9f, 3.2f, 0.20f}, {2.15f, -0.12f, -0.3f, 2.6f, 0}},
      {{0.3f, 0.18f, -3.5f, -2.6f, 0.07f}, {1.7f, 0.24f, -2.7f, -2.2f, 0.03f}},
      {{0.04f, 0.4f, 0.9f, 3.9f, 0.12f}, {0.05f, 2.15f, 3.4f, 4.5f, 0.04f}}},
     {{0.35f, 0, -0.35f, 1.75f, 0.12f}, {-3.2f, 0, 1.35f, 1.95f, 0.03f}}},
    {"raven",
     15,
     {0.055f, 0.06f, 0.065f},
     {0.018f, 0.02f, 0.024f},
     {0.02f, 0.55f, 0.50f},
     {{-5.4f, -0.05f, 0.02f, 0.01f},
      {-5.0f, -0.05f, 0.20f, 0.08f},
      {-4.0f, -0.02f, 0.52f, 0.22f},
      {-2.7f, 0.02f, 0.86f, 0.36f},
      {-1.0f, 0.03f, 1.22f, 0.44f},
      {1.0f, 0.02f, 1.42f, 0.42f},
      {2.8f, 0, 1.36f, 0.34f},
      {4.0f, 0, 1.20f, 0.26f}},
     {{-3.9f, 0.14f, 0.02f, 0.02f},
      {-3.3f, 0.22f, 0.24f, 0.13f},
      {-2.5f, 0.31f, 0.33f, 0.22f},
      {-1.5f, 0.35f, 0.30f, 0.21f},
      {-0.2f, 0.36f, 0.08f, 0.11f}},
     {-0.62f, 0.62f},
     0.27f,
     {{{0.5f, 0, -3.4f, 3.4f, 0.26f}, {2.2f, -0.01f, -0.9f, 2.5f, 0}},
      {{1.0f, 0.2f, 2.2f, 4.1f, 0.09f}, {1.95f, 1.15f, 3.7f, 4.7f, 0.03f}}},
     {{0.35f, 0, -0.9f, 1.6f, 0.15f}, {-3.1f, 0, -0.9f, -0.2f, 0.03f}}},
    {"hornet",
     3,
     {0.13f, 0.12f, 0.06f},
     {0.05f, 0.045f, 0.025f},
     {0.9f, 0.5f, 0.02f},
     {{-4.2f, 0, 0.02f, 0.02f},
      {-4.0f, 0, 0.26f, 0.24f},
      {-3.4f, 0.02f, 0.48f, 0.46f},
      {-2.2f, 0.04f, 0.66f, 0.66f},
      {0, 0.02f, 0.74f, 0.68f},
      {2.0f, 0, 0.66f, 0.54f},
      {3.9f, 0, 0.46f, 0.40f}},
     {{-3.7f, 0.16f, 0.02f, 0.02f},
      {-3.4f, 0.24f, 0.26f, 0.24f},
      {-2.7f, 0.40f, 0.34f, 0.38f},
      {-1.6f, 0.52f, 0.2f, 0.2f}},
     {0},
     0.38f,
     {{{0.3f, 0.1f, -1.5f, 1.8f, 0.24f}, {2.15f, 0.1f, -0.8f, 1.4f, 0}},
      {{0.3f, 0.2f, 2.4f, 3.9f, 0.10f}, {1.6f, 1.2f, 3.3f, 4.2f, 0.04f}}},
     {{0.35f, 0.1f, -0.7f, 1.1f, 0.15f}, {-2.8f, -0.35f, 0.3f, 1.0f, 0.05f}},
     -75},
    {"shrike",
     42,
     {0.46f, 0.05f, 0.035f},
     {0.07f, 0.025f, 0.025f},
     {1.2f, 1.05f, 0.8f},
     {{-6.4f, -0.05f, 0.01f, 0.01f},
      {-5.6f, -0.03f, 0.18f, 0.12f},
      {-4.2f, 0.02f, 0.36f, 0.30f},
      {-2.6f, 0.04f, 0.62f, 0.44f},
      {-0.4f, 0.02f, 0.98f, 0.48f},
      {2.0f, 0, 1.04f, 0.42f},
      {3.9f, 0, 0.82f, 0.34f}},
     {{-4.1f, 0.28f, 0.02f, 0.02f},
      {-3.4f, 0.37f, 0.2f, 0.18f},
      {-2.4f, 0.46f, 0.25f, 0.25f},
      {-1.1f, 0.45f, 0.05f, 0.1f}},
     {-0.46f, 0.46f},
     0.42f,
     {{{0.3f, 0, -1.8f, 3.4f, 0.24f}, {2.15f, 0.02f, -0.9f, 2.6f, 0}},
      {{0.3f, 0, -4.2f, -2.9f, 0.08f}, {1.7f, 0.12f, -3.7f, -3.2f, 0.03f}},
      {{0.7f, 0.25f, 1.9f, 3.9f, 0.10f}, {1.7f, 1.9f, 3.6f, 4.7f, 0.03f}}},
     {{0.35f, 0, -0.9f, 2.0f, 0.15f}, {-3.4f, 0.1f, -2.6f, -1.6f, 0.04f}},
     -75},
};

// The textures.
constexpr int kPaint = 0, kRelief = 1, kGloss = 2;

/// Where a point lies in these pictures, which are seen from above.
Vec2 OnPaint(float x, float z) { return {x / 11 + 0.5f, 0.5f - z / 14}; }
/// And back, on both sides alike.
template <class Paint>
Painting PaintFromAbove(int size, const Paint& paint) {
  // The picture covers 11 m across and 14 m along, and its rows run from the nose to the tail
  // while OnPaint counts upwards. The swallow's nose at z = -6.2 lies at about row 31 of 540, and
  // OnPaint gives it 0.943, which is 1 - 31 / 540.
  return {size, size, [&](float column, float row) {
            return paint(std::abs(column / float(size) - 0.5f) * 11, (row / float(size) - 0.5f) * 14);
          }};
}

/// The metal consists of plates.
struct Plate {
  float across, along;  ///< in plates
  float toJoint;        ///< in metres

  Plate(float x, float z) {
    constexpr float kLength = 0.9f, kWidth = 0.62f;
    along = z / kLength;
    // Every other row is shifted by half a plate, as in a brick wall. At z = 1 the row is 1, so x
    // = 0.31 gives 0.5 + 0.5 = 1, which is a joint; in row 0 the same x would be the middle of a
    // plate. The & 1 also works for the negative rows ahead of the middle.
    across = x / kWidth + 0.5f * (int(std::floor(along)) & 1);
    // Joints lie at whole numbers, so the distance to the nearest one is what rounding takes away,
    // brought back to metres before the two directions are compared.
    toJoint = std::min(std::abs(along - std::round(along)) * kLength, std::abs(across - std::round(across)) * kWidth);
  }
  /// From 0 in a joint to 1.
  float Height() const { return Ramp(0, 0.02f, toJoint); }
};

/// Plates with thin lines between them, a camouflage, stripes across the nose and the wing tips, and soot.
Painting PaintMetal(const Design& design) {
  return PaintFromAbove(540, [&design](float x, float z) -> Painting::Pixel {
    const float pattern = Clouds(x * 0.55f + 3 * z / 14, z * 0.4f + 7, 2);
    // The ramp is narrow, so the two colors meet in a nearly sharp edge instead of blending.
    Light light = Mix(design.color, design.darkColor, Ramp(0.49f, 0.52f, pattern));

    const Plate plate(x, z);
    // Rounded down, the coordinates are the same for a whole plate, which gives it a single shade.
    light = light * (0.93f + 0.14f * Noise(std::floor(plate.across) * 7.3f, std::floor(plate.along) * 5.1f));
    light = light * (0.72f + 0.28f * plate.Height());

    // Each ramp is 1 inside its stripe and fades out within 2 cm beyond it. The one at the wing
    // tips reaches from x = 4.39 to 4.71, measured from the middle of the aircraft, and the one on
    // the nose from z = -4.22 to -3.98.
    const float stripe =
        std::max(Ramp(0.02f, 0, std::abs(x - 4.55f) - 0.16f), Ramp(0.02f, 0, std::abs(z + 4.1f) - 0.12f));
    light = Mix(light, design.accent, stripe);
    // The pattern changes faster across than along, so the dirt forms streaks in the direction of
    // flight. It comes after the stripes in order to soil them too.
    light = light * (0.85f + 0.3f * Clouds(x * 6, z * 1.7f, 4));
    // Soot leaves a quarter of the light behind z = 4.4 and within 0.6 m of the middle. It has
    // faded out at z = 3 and at 1.6 m to the side.
    return {light * (1 - 0.75f * Ramp(3, 4.4f, z) * Ramp(1.6f, 0.6f, x))};
  });
}

/// The joints between the plates as relief.
Painting PaintRelief() {
  return PaintFromAbove(270, [](float x, float z) -> Painting::Pixel {
    constexpr float kStep = 0.05f;
    // The difference in height between two points on opposite sides. It is 0 in the midst of a
    // plate, so that both slopes vanish there.
    const auto rise = [=](float aside, float ahead) {
      return Plate(x + aside, z + ahead).Height() - Plate(x - aside, z - ahead).Height();
    };
    return {Numbers({127.5f - 60 * rise(kStep, 0), 127.5f - 60 * rise(0, kStep), 255})};
  });
}
/// Joints don't shine.
Painting PaintGloss() {
  return PaintFromAbove(270, [](float x, float z) -> Painting::Pixel {
    const float gloss = 180 * Plate(x, z).Height();
    return {Numbers({gloss, gloss, gloss})};
  });
}

// `x` moves the vertices to where the part sits on the aircraft, for the paint alone. A wing is
// modelled around its joint, so MakeWing passes -2: the swallow's tip at -3.3 takes its paint from
// -5.3.
Mesh PutPaintOn(MeshBuilder& metal, float x = 0) {
  metal.MapTexture([x](const MeshVertex& vertex) { return OnPaint(vertex.position.x + x, vertex.position.z); });
  return metal.Finish();
}

// The order is that of AircraftMaterial, whose values the mesh builders are given. Models that use
// metal alone get the whole list too, so that the numbers mean the same everywhere.
std::vector<title::Material> Metals() {
  title::Material glass = MakeShiny(1.5f, 90), fire = MakeMaterial("basic", -1);
  glass.diffuse = {0.02f, 0.025f, 0.035f, 1};
  // Without diffuse and ambient color, only its own glow is left, whatever light falls on it.
  fire.diffuse = fire.ambient = {0, 0, 0, 1};
  fire.emission = {1, 0.45f, 0.2f, 1};
  title::Material metal = MakeShiny(0.35f, 24, kPaint);
  metal.textures[1].texture = kRelief;
  metal.textures[1].type = title::kTextureShared;
  metal.textures[2].texture = kGloss;
  metal.textures[2].type = title::kTextureSharedOther;
  return {metal, glass, fire};
}

Model MakeBody(const Design& design) {
  MeshBuilder metal(kMetal), glass(kGlass), fire(kFire);
  metal.AddBody(design.body);
  for (const auto& [root, tip] : design.fixed) metal.AddWingPair(root, tip);
  glass.AddBody(design.canopy);
  const float radius = design.engineRadius;
  for (const float x : design.engines) {
    metal.AddBody({{2, 0, radius * 0.9f, radius * 0.9f},
                   {3.4f, 0, radius * 1.1f, radius * 1.1f},
                   {kNozzle, 0, radius * 0.85f, radius * 0.85f}},
                  x, 16);
    // The inside of the nozzle, from its rim 0.3 m back into the engine while it narrows.
    metal.AddBody({{kNozzle, 0, radius * 0.85f, radius * 0.85f}, {kNozzle - 0.3f, 0, radius * 0.7f, radius * 0.7f}}, x,
                  16);
    // The glow fills the pipe 0.2 m behind the rim. There the inner wall has narrowed from 0.85 to
    // 0.75 of the radius, so this size closes it without a gap.
    fire.AddBody({{kNozzle - 0.2f, 0, radius * 0.75f, radius * 0.75f}, {kNozzle - 0.3f, 0, 0.001f, 0.001f}}, x, 16);
  }
  return {design.name, Metals(), {PutPaintOn(metal), glass.Finish(), fire.Finish()}};
}

Model MakeWing(const Design& design) {
  MeshBuilder metal(kMetal);
  const auto& [root, tip] = design.wing;
  metal.AddWing(root, tip);
  // It thins out within the fixed part, so that there is no gap however far it swings.
  constexpr float kInwards = 0.25f;
  // A fifth of the root's length goes at either end. The swallow's root runs from -0.75 to 1.15,
  // so the inner end runs from -0.37 to 0.77.
  const float inset = (root.rear - root.front) * 0.2f;
  // A negative share continues the line from the tip beyond the root. For the swallow, x goes from
  // 0.35 to 0.35 + 0.25 * 3.65 = 1.26, on the inner side of the joint, and the thickness falls to
  // 0.
  metal.AddWing({std::lerp(root.x, tip.x, -kInwards), std::lerp(root.y, tip.y, -kInwards), root.front + inset,
                 root.rear - inset, 0},
                root);
  return {design.name + "_wing", Metals(), {PutPaintOn(metal, -kWingJoint)}};
}

/// The left one in a mirror. If it were merely turned over, it would swing forwards when that swings back.
Model MakeRightWing(const Design& design) {
  // The mirrored vertices keep their texture coordinates. That fits, because PaintFromAbove paints
  // both sides alike.
  Model wing = MakeWing(design);
  wing.name = design.name + "_right_wing";
  for (Mesh& mesh : wing.meshes) {
    for (MeshVertex& vertex : mesh.vertices) {
      vertex.position.x = -vertex.position.x;
      vertex.normal.x = -vertex.normal.x;
    }
    // A mirror reverses the order in which the corners of a triangle go round. Swapping two of
    // them restores it; otherwise the faces would point inwards.
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) std::swap(mesh.indices[i + 1], mesh.indices[i + 2]);
  }
  return wing;
}

/// A gun in a fairing on the back.
Model MakeMount(const Design& design) {
  constexpr float kBack = -0.5f;
  MeshBuilder metal(kMetal);
  metal.AddBody({{-0.9f, kBack, 0.01f, 0.01f},
                 {-0.7f, kBack, 0.12f, 0.09f},
                 {-0.2f, kBack, 0.18f, 0.14f},
                 {0.5f, kBack, 0.14f, 0.11f},
                 {1.4f, kBack, 0.01f, 0.01f}},
                0, 12);
  metal.AddBody({{-1.4f, kBack, 0.03f, 0.03f}, {-0.6f, kBack, 0.035f, 0.035f}}, 0, 8);
  // Painted while it is still level, since the paint is projected from above.
  Mesh mesh = PutPaintOn(metal);
  title::Matrix turn = title::Matrix::Identity();
  // The opposite of the turn that the actor gives to the mount. For the hornet, +75 degrees here
  // and -75 there cancel out. Where the pitch is 0, nothing moves.
  title::MatrixApplyRotateX(turn, -design.mountPitch * title::kRadiansPerDegree);
  for (MeshVertex& vertex : mesh.vertices) {
    vertex.position = turn.TransformPoint(vertex.position);
    vertex.normal = turn.TransformVector(vertex.normal);
  }
  return {design.name + "_gun", Metals(), {mesh}};
}

/// What comes out of the engines; two such models take turns.
Model MakeFlame(const Design& design, int number) {
  const float length = number ? 2.6f : 2.2f;
  MeshBuilder flame(0);
  for (const float x : design.engines) {
    // A narrow flame inside a wide one makes the core brighter than the rim.
    for (const float width : {0.75f, 0.4f}) {
      const float radius = design.engineRadius * width;
      flame.AddBody({{0, 0, radius, radius},
                     {length * 0.2f, 0, radius * 1.05f, radius * 1.05f},
                     {length * 0.6f, 0, radius * 0.6f, radius * 0.6f},
                     {length, 0, 0.01f, 0.01f}},
                    x, 12);
    }
  }
  // `left` falls from 1 at the nozzle to 0 at the tip. Halfway, green is 0.55, blue 0.295 and the
  // opacity 0.2: the flame reddens and vanishes towards its end.
  flame.MapColor([length](const MeshVertex& vertex) -> Vec4 {
    const float left = 1 - vertex.position.z / length;
    return {1, 0.35f + 0.4f * left, 0.12f + 0.7f * left * left, 0.8f * left * left};
  });
  return {design.name + "_flame" + std::to_string(number), {MakeLight()}, {flame.Finish()}};
}

const std::vector<Banks> kBanks = [] {
  std::vector<Banks> banks;
  for (const Aircraft aircraft : {kSwallow, kTern, kRaven, kHornet, kShrike}) {
    const Design& design = kDesigns[aircraft];
    // The name points into kDesigns, which must therefore stay unchanged for as long as the banks
    // are used. Just the number of the aircraft is captured; the models are made when the function
    // is called.
    banks.push_back({design.bank, {design.name.c_str(), [=] { return MakeAircraft(aircraft); }}});
  }
  return banks;
}();

}  // namespace

// Models lie in the order of AircraftModel, with the two flames at 3 and 4 and the right wing at
// 5. Textures lie in the order of kPaint, kRelief and kGloss. Actors and materials refer to them
// by these positions.
Bank MakeAircraft(Aircraft aircraft) {
  const Design& design = kDesigns[aircraft];
  return {{MakeBody(design), MakeWing(design), MakeMount(design), MakeFlame(design, 0), MakeFlame(design, 1),
           MakeRightWing(design)},
          {Compressed(MakeTexture(PaintMetal(design))), Compressed(MakeTexture(PaintRelief())),
           Compressed(MakeTexture(PaintGloss()))}};
}

AircraftPlan PlanOf(Aircraft aircraft) {
  const Design& design = kDesigns[aircraft];
  const Profile& tip = design.wing.tip;
  // The trail leaves from the middle of the tip's edge. For the swallow that is (-3.3, -0.02, 1),
  // as (0.65 + 1.35) / 2 = 1.
  AircraftPlan plan{design.bank, {}, {tip.x, tip.y, (tip.front + tip.rear) / 2}, design.mountPitch};
  for (const float x : design.engines) plan.engines.push_back({{x, 0, kNozzle}, design.engineRadius});
  return plan;
}

}  // namespace sample
