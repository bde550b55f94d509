// What the players and their enemies fire. Solid shots fly along -z; those that are only light face the camera, with
// their way along y.
#include "sample/machines/shots.h"

#include <cmath>
#include <numbers>

#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

// Builds the models of one bank, and the animated glows that use some of them. The Make functions
// shape meshes from cross-sections along z, color them vertex by vertex and return them under a
// name with their materials; MakeShots puts them in order. Glowing parts use MakeLight and fade by
// the opacity of their vertices. kGlows feeds both MakeShots and AnimateGlow, so that meshes and
// nodes agree on their names.
constexpr int kMeshBank = 22;

// Scales the opacity alone; the color itself stays, so a light of 0 is fully transparent rather
// than black.
Vec4 Dimmed(const Vec4& color, float light) { return {color.x, color.y, color.z, color.w * light}; }

/// A needle of light with a white heart, brightest near its head; or several side by side.
struct Needle {
  const char* name;
  float length, width;
  Vec4 color;
  std::vector<float> places{0};  ///< x
};
Model MakeNeedle(const Needle& source) {
  const auto& [name, length, width, color, places] = source;
  const auto make = [&](const Vec4& shade, float end, float radius) {
    MeshBuilder needle(0);
    // The head is at negative z, as shots fly that way. For a length of 24 the outer needle runs
    // from -12 to 12, and the heart, with an end of 0.6, only from -12 to 2.4. `width` is used as
    // a radius, reached after 6 percent of the run.
    const float head = -length / 2, run = length * end;
    for (const float x : places) {
      needle.AddBody({{head, 0, 0.01f, 0.01f},
                      {head + run * 0.06f, 0, radius, radius},
                      {head + run * 0.3f, 0, radius * 0.8f, radius * 0.8f},
                      {head + run, 0, 0.01f, 0.01f}},
                     x, 8);
    }
    // Falls evenly from 1 at the head to 0 at the end of this needle's own run, so the shorter
    // heart fades out sooner.
    needle.MapColor([&](const MeshVertex& vertex) { return Dimmed(shade, 1 - (vertex.position.z - head) / run); });
    return needle.Finish();
  };
  return {name, {MakeLight()}, {make(color, 1, width), make({1, 0.95f, 0.8f, 1}, 0.6f, width * 0.45f)}};
}

/// A ball of light with a tail.
Model MakeSpark(const char* name, const Vec4& color) {
  constexpr float kRadius = 1.1f, kHeart = 0.5f, kTail = 3.2f;
  MeshBuilder halo(0), heart(0);
  halo.AddBody({{0.2f, 0, 0.01f, 0.01f}, {0.1f, 0, kRadius / 2, kRadius / 2}, {0, 0, kRadius, kRadius}}, 0, 20);
  for (const float side : {-1.f, 1.f}) {
    // Half of the tail, from the middle of the ball to a point behind it at -y. The two halves
    // together are 1.54 wide where they start.
    const Vec3 corners[] = {{0, 0, 0.1f}, {side * kRadius * 0.7f, 0, 0.1f}, {0, -kTail, 0.1f}};
    halo.AddFace(corners, {0, 0, 1});
  }
  halo.MapColor([&](const MeshVertex& vertex) {
    const auto& [x, y, z] = vertex.position;
    // Falls from 1 in the middle to 0 at the rim. The tail's outer corners, at 0.7 of the radius,
    // get 0.3 and its tip gets 0, so it fades along its length.
    const float light = y < -kRadius ? 0 : std::max(0.f, 1 - std::hypot(x, y) / kRadius);
    return Dimmed(color, light);
  });
  // Lies at z 0.2 to 0.3, in front of the halo, which ends at 0.2.
  heart.AddBody({{0.3f, 0, 0.01f, 0.01f}, {0.25f, 0, kHeart / 2, kHeart / 2}, {0.2f, 0, kHeart, kHeart}}, 0, 16);
  heart.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return {1, 1, 0.9f, std::max(0.f, 1 - std::hypot(vertex.position.x, vertex.position.y) / kHeart)};
  });
  return {name, {MakeLight()}, {halo.Finish(), heart.Finish()}};
}

/// 3.2 metres long, with a painted nose and four fins.
Model MakeMissile(const char* name, const Vec4& body, const Vec4& nose) {
  MeshBuilder missile(0);
  missile.AddBody({{-1.6f, 0, 0.01f, 0.01f},
                   {-1.35f, 0, 0.1f, 0.1f},
                   {-1, 0, 0.16f, 0.16f},
                   {1.45f, 0, 0.16f, 0.16f},
                   {1.6f, 0, 0.11f, 0.11f}},
                  0, 14);
  missile.AddWingPair({0.12f, 0, 0.9f, 1.55f, 0.04f}, {0.55f, 0, 1.25f, 1.6f, 0.02f});
  missile.AddWingPair({0.12f, 0, -0.5f, -0.1f, 0.04f}, {0.4f, 0, -0.2f, -0.05f, 0.02f});
  // The upright fins are flat, so each is added twice, once facing either way, to be seen from
  // both sides. The level ones are wing pairs with some thickness.
  for (const float side : {-1.f, 1.f}) {
    for (const float face : {-1.f, 1.f}) {
      const Vec3 fin[] = {
          {0, side * 0.12f, 0.9f}, {0, side * 0.55f, 1.25f}, {0, side * 0.55f, 1.6f}, {0, side * 0.12f, 1.55f}};
      missile.AddFace(fin, {face, 0, 0});
    }
  }
  // Colors are chosen per vertex, so the limit only has to lie behind the section at -1: the three
  // foremost sections get the nose color.
  missile.MapColor([&](const MeshVertex& vertex) { return vertex.position.z < -0.95f ? nose : body; });
  return {name, {MakeMaterial("basic", -1)}, {missile.Finish()}};
}

std::vector<MeshBuilder::Section> MakeBall(float radius, int steps) {
  std::vector<MeshBuilder::Section> sections;
  for (int i = 0; i <= steps; ++i) {
    // Goes from pole to pole in equal angles. With radius 4 and 12 steps, section 0 is at z -4 and
    // 0.01 wide, and section 6 at z 0 and 4.01 wide. The added 0.01 keeps the poles from shrinking
    // to nothing; `steps` must be at least 1.
    const float angle = std::numbers::pi_v<float> * float(i) / float(steps), width = radius * std::sin(angle) + 0.01f;
    sections.push_back({-radius * std::cos(angle), 0, width, width});
  }
  return sections;
}

/// A ball with horns, and a light around its waist.
Model MakeMine() {
  constexpr float kRadius = 1.1f;
  // The number given to a builder picks the material from the model's list: 0 is the painted one,
  // 1 the light.
  MeshBuilder ball(0), light(1);
  ball.AddBody(MakeBall(kRadius, 8), 0, 16);
  ball.AddBody({{-1.7f, 0, 0.03f, 0.03f}, {-1, 0, 0.14f, 0.14f}, {1, 0, 0.14f, 0.14f}, {1.7f, 0, 0.03f, 0.03f}}, 0, 8);
  for (const float part : {0.6f, 1.f}) {
    ball.AddWingPair({1, 0, -0.12f, 0.12f, 0.12f}, {1 + 0.7f * part, 0, -0.03f, 0.03f, 0.03f});
  }
  ball.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // The limit is 1.21 from the middle. The ball's surface stays below it at about 1.11, while
    // the tips of the horns, at 1.42 and 1.7, lie beyond and turn red.
    return title::Length(vertex.position) > kRadius * 1.1f ? Vec4{0.8f, 0.2f, 0.1f, 1} : Vec4{0.25f, 0.27f, 0.3f, 1};
  });
  light.AddBody({{-0.22f, 0, 1.05f, 1.05f}, {0, 0, 1.3f, 1.3f}, {0.22f, 0, 1.05f, 1.05f}}, 0, 20);
  light.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Only the middle ring, at z 0, is lit; those at -0.22 and 0.22 are transparent, so the band
    // fades to both sides.
    return {1, 0.25f, 0.1f, std::abs(vertex.position.z) < 0.1f ? 0.8f : 0};
  });
  return {"mine", {MakeMaterial("basic", -1), MakeLight()}, {ball.Finish(), light.Finish()}};
}

Model MakeShell() {
  MeshBuilder shell(0);
  shell.AddBody({{-1, 0, 0.01f, 0.01f},
                 {-0.7f, 0, 0.2f, 0.2f},
                 {-0.2f, 0, 0.36f, 0.36f},
                 {0.85f, 0, 0.36f, 0.36f},
                 {1, 0, 0.28f, 0.28f}},
                0, 14);
  shell.MapColor([](const MeshVertex& vertex) {
    return vertex.position.z < -0.3f ? Vec4{0.35f, 0.36f, 0.4f, 1} : Vec4{0.75f, 0.5f, 0.2f, 1};
  });
  return {"shell", {MakeMaterial("basic", -1)}, {shell.Finish()}};
}

/// What burns at a missile's tail, across z.
Model MakeHalo(const std::string& name, float size, const Vec4& color) {
  MeshBuilder halo(0);
  halo.AddBody({{0.1f, 0, 0.01f, 0.01f}, {0.06f, 0, size * 0.3f, size * 0.3f}, {0, 0, size, size}}, 0, 20);
  halo.MapColor([&](const MeshVertex& vertex) {
    const float light = 1 - std::hypot(vertex.position.x, vertex.position.y) / size;
    // Squares the light, so that it falls off faster than in a straight line: at 0.3 of the size
    // it is 0.49 instead of 0.7. The clamp keeps a negative value from turning positive when
    // squared.
    return Dimmed(color, std::max(0.f, light) * light);
  });
  return {name, {MakeLight()}, {halo.Finish()}};
}

struct Glow {
  title::AnimatedModel model;
  std::string name;
  Vec4 color;
};
const Glow kGlows[] = {{title::kModelGlowOfFirstPlayer, "glow_first_player", {0.4f, 0.7f, 1, 0.8f}},
                       {title::kModelGlowOfSecondPlayer, "glow_second_player", {0.5f, 1, 0.5f, 0.8f}},
                       {title::kModelGlowOfShots, "glow_of_shots", {1, 0.55f, 0.2f, 0.8f}}};

/// Its parts: the heart, the fire around it, and the wide light that the stage dims.
AnimatedModel AnimateGlow(const Glow& glow) {
  std::vector<AnimatedNode> nodes;
  // These endings have to match the names that MakeShots gives to the halos, because nodes find
  // their meshes by name.
  for (const char* part : {"_heart", "_fire", "_light"}) {
    nodes.push_back({.resource = glow.name + part, .flags = title::kNodeFacesView});
  }
  return {.main = {nodes, 0, 1}};
}
// Has to stand below kGlows, whose model numbers are read while this is set up.
const AnimatedModels kModels{{kGlows[0].model, [] { return AnimateGlow(kGlows[0]); }},
                             {kGlows[1].model, [] { return AnimateGlow(kGlows[1]); }},
                             {kGlows[2].model, [] { return AnimateGlow(kGlows[2]); }}};

/// A ball with an eye.
Model MakeSentinel() {
  MeshBuilder ball(0), eye(1);
  ball.AddBody(MakeBall(4, 12), 0, 24);
  ball.AddWing({3.5f, 0, -0.8f, 0.8f, 0.3f}, {9, 0, -0.3f, 0.3f, 0.05f});
  ball.AddWing({-3.5f, 0, -0.8f, 0.8f, 0.3f}, {-9, 0, -0.3f, 0.3f, 0.05f});
  ball.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return std::abs(vertex.position.y) < 0.7f ? Vec4{0.7f, 0.15f, 0.1f, 1} : Vec4{0.3f, 0.32f, 0.36f, 1};
  });
  // The eye looks towards -z. Its rim at z -3 has a radius of 2.4, and the ball is about 2.65 wide
  // there, so the rim is hidden inside and no gap shows.
  eye.AddBody({{-5, 0, 0.01f, 0.01f}, {-4.2f, 0, 1.6f, 1.6f}, {-3, 0, 2.4f, 2.4f}}, 0, 20);
  eye.MapColor([](const MeshVertex&) -> Vec4 { return {1, 0.3f, 0.15f, 0.9f}; });
  return {"sentinel", {MakeMaterial("basic", -1), MakeLight()}, {ball.Finish(), eye.Finish()}};
}

Model MakeSentinelBeam() {
  constexpr float kLength = 600;
  const auto make = [](float radius, const Vec4& color) {
    MeshBuilder beam(0);
    std::vector<MeshBuilder::Section> sections;
    // Thirteen sections, 50 apart, from z -600 to 0, so the beam starts at its origin and reaches
    // out along -z.
    for (int i = 0; i <= 12; ++i) sections.push_back({kLength * float(i - 12) / 12, 0, radius, radius});
    beam.AddBody(sections, 0, 8);
    // Full strength at the origin, half at z -300, and nothing at the far end.
    beam.MapColor([&](const MeshVertex& vertex) { return Dimmed(color, 1 + vertex.position.z / kLength); });
    return beam.Finish();
  };
  return {"sentinel_beam",
          {MakeLight()},
          {make(4, {1, 0.08f, 0.03f, 0.3f}), make(1.8f, {1, 0.15f, 0.05f, 0.8f}), make(0.6f, {1, 0.8f, 0.6f, 1})}};
}

Bank MakeShots() {
  const Vec4 fire{1, 0.55f, 0.15f, 0.7f};
  // The order counts: a model's place in this list is the lower half of its number, so a new one
  // in between would shift those behind it.
  Bank bank{
      {MakeNeedle({"tracers", 24, 0.2f, fire, {-0.6f, 0.6f}}),
       MakeNeedle({"tracers_far", 32, 0.45f, fire, {-0.6f, 0.6f}}), MakeNeedle({"tracer_farthest", 44, 1.2f, fire}),
       MakeMissile("missile_player", {0.85f, 0.87f, 0.9f, 1}, {0.15f, 0.35f, 0.75f, 1}),
       MakeMissile("missile_enemy", {0.35f, 0.36f, 0.33f, 1}, {0.85f, 0.2f, 0.1f, 1}), MakeMine(), MakeShell(),
       MakeNeedle({"bolt", 16, 0.6f, {0.2f, 1, 0.4f, 0.8f}}), MakeSpark("spark", {1, 0.4f, 0.15f, 0.9f}),
       MakeSpark("spark_green", {0.35f, 1, 0.4f, 0.9f}), MakeSpark("spark_violet", {0.8f, 0.4f, 1, 0.9f})},
      {}};
  for (const auto& [model, name, color] : kGlows) {
    bank.models.push_back(MakeHalo(name + "_heart", 0.35f, {1, 1, 0.95f, 1}));
    bank.models.push_back(MakeHalo(name + "_fire", 0.8f, color));
    bank.models.push_back(MakeHalo(name + "_light", 2, Dimmed(color, 0.5f)));
  }
  // 11 shots and 3 glows of 3 parts come before, so this is model 20 and the beam is 21. With bank
  // 22 above them these are 0x160014 and 0x160015, the numbers in shots.h.
  bank.models.push_back(MakeSentinel());
  bank.models.push_back(MakeSentinelBeam());
  return bank;
}
const Banks kBanks{{kMeshBank, {"shots", MakeShots}}};

}  // namespace
}  // namespace sample
