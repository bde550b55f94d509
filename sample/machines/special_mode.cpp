// What surrounds the aircraft: drops of water that fly past, and in the special mode rings that run along it, streaks
// of light, and a blue rim around the picture.
#include <algorithm>
#include <cmath>
#include <iterator>

#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

// Makes the meshes of one bank and the animations that move them around the aircraft. Animations
// name their meshes as text, so the names in the Make functions and in the Animate functions have
// to agree. Rings and streaks seem to go on without end because their clips loop: a ring starts
// anew at the front, and a streak mesh jumps back by one period of its pattern. kModels ties each
// animation to the number that the game asks for.
constexpr int kMeshBank = 20;

constexpr Vec4 kBlue{0.25f, 0.55f, 1, 1};

/// With a sharp edge, one metre wide.
Model MakeRing() {
  MeshBuilder ring(0);
  ring.AddBody({{-0.12f, 0, 0.9f, 0.9f}, {0, 0, 1, 1}, {0.03f, 0, 1, 1}, {0.4f, 0, 0.92f, 0.92f}}, 0, 48);
  ring.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Only the two sections of radius 1 pass the limit of 0.96. Those of 0.9 and 0.92 are
    // transparent, so the light fades to the front and rear of a bright band 0.03 wide.
    return {kBlue.x, kBlue.y, kBlue.z, std::hypot(vertex.position.x, vertex.position.y) > 0.96f ? 0.7f : 0};
  });
  return {"mode_ring", {MakeLight()}, {ring.Finish()}};
}

constexpr float kStreakPeriod = 60;

/// Thin lines along z, the same again after each period.
Model MakeStreaks(const char* name, float width, float length, const Vec4& light) {
  MeshBuilder streaks(0);
  constexpr int kCount = 14;
  // Four periods of 60, so the lines begin between z -120 and 120, and there are still some ahead
  // and behind while the mesh moves by one period.
  for (int period = -2; period < 2; ++period) {
    for (int i = 0; i < kCount; ++i) {
      // Spreads the lines around without a visible order: number 3 is at 7.2 radians and, as 15 %
      // 11 is 4, at radius 11. None comes closer to the axis than 7.
      const float angle = 2.4f * float(i), radius = 7 + float(i * 5 % 11);
      const float begin = kStreakPeriod * (float(period) + float(i * 7 % kCount) / kCount);
      const Vec3 place{radius * std::cos(angle), radius * std::sin(angle), begin};
      // Runs along the circle, at right angles to the radius, so each strip shows its flat side to
      // the axis. It reaches `width` to either side, which makes a line twice as broad as that.
      const Vec3 across = Vec3{-std::sin(angle), std::cos(angle), 0} * width;
      const Vec3 corners[] = {place - across, place + across, place + across + Vec3{0, 0, length},
                              place - across + Vec3{0, 0, length}};
      streaks.AddFace(corners, {std::cos(angle), std::sin(angle), 0});
    }
  }
  streaks.MapColor([&light](const MeshVertex& vertex) -> Vec4 {
    // Light fades with the distance from the mesh's own origin: half at 60, none at 120.
    const float away = std::abs(vertex.position.z) / (2 * kStreakPeriod);
    return {light.x, light.y, light.z, light.w * std::max(0.f, 1 - away)};
  });
  return {name, {MakeLight()}, {streaks.Finish()}};
}

/// Leaves the middle of the picture free.
Model MakeVeil() {
  MeshBuilder veil(0);
  veil.AddBody({{0, 0, 6, 3.4f}, {0.01f, 0, 9, 5}, {0.02f, 0, 16, 10}}, 0, 48);
  veil.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // The factor 1.7 makes up for the flat shape of the rings, so one limit fits all around. The
    // inner ring measures about 6 and is clear, the middle one about 9 and is faint, the outer one
    // 16 to 17 and is solid.
    const float width = std::abs(std::hypot(vertex.position.x, vertex.position.y * 1.7f));
    return {0.1f, 0.25f, 0.9f, width < 7 ? 0 : width < 12 ? 0.25f : 1};
  });
  return {"mode_veil", {MakeLight()}, {veil.Finish()}};
}

Bank MakeSurroundings() {
  Bank bank{{MakeRing(), MakeVeil(), MakeStreaks("mode_streaks", 0.05f, 14, {0.6f, 0.8f, 1, 0.6f}),
             MakeStreaks("drops", 0.012f, 1.6f, {0.9f, 0.95f, 1, 0.35f})},
            {}};
  // Birds go behind the four models above, which keep their places in the bank.
  std::ranges::copy(MakeBirds(), std::back_inserter(bank.models));
  return bank;
}
const Banks kBanks{{kMeshBank, {"special_mode", MakeSurroundings}}};

/// Goes from one value to the other in a second, starts anew, and begins somewhere in between.
AnimatedCurve Repeating(uint32_t channel, float from, float to, float begin) {
  // The value at the start and at the end, so that the loop closes. From -9 to 12 with a begin of
  // 0.33, it starts at -2.07, reaches 12 at 0.67, drops to -9 within a thousandth of a second and
  // is back at -2.07 at 1.
  const float now = std::lerp(from, to, begin);
  return Line(channel, {{0, now}, {1 - begin, to}, {1.001f - begin, from}, {1, now}});
}

/// Rings that run from in front of the aircraft to behind it.
AnimatedModel AnimateAura(std::initializer_list<float> begins) {
  AnimatedClip clip{{}, 0, 1};
  // All curves of a ring share one `begin`, so it jumps back to the front, shrinks and becomes
  // visible again at the same moment.
  for (const float begin : begins) {
    clip.nodes.push_back(
        {.resource = "mode_ring",
         .flags = title::kNodeClipLoops,
         .curves = {Repeating(title::kChannelTranslation + 2, -9, 12, begin),
                    Repeating(title::kChannelScale, 2, 8, begin), Repeating(title::kChannelScale + 1, 1.2f, 5, begin),
                    Repeating(title::kChannelTransparency, 0, 1, begin)}});
  }
  return {.main = clip};
}

/// `time` seconds for one period.
AnimatedModel AnimateStreaks(const char* mesh, float time) {
  // The clip ends just when the mesh has moved by one period, where its lines lie as they did at
  // the start. The drops need 0.35 seconds for 60 metres, about 171 metres per second.
  const AnimatedNode streaks{.resource = mesh,
                             .flags = title::kNodeClipLoops,
                             .curves = {Line(title::kChannelTranslation + 2, {{0, 0}, {time, kStreakPeriod}})}};
  return {.main = {{streaks}, 0, time}};
}

AnimatedModel AnimateVeil() {
  // Swells by 6 percent and returns to 1, so that the loop has no jump.
  const AnimatedNode veil{.resource = "mode_veil",
                          .flags = title::kNodeClipLoops,
                          .curves = {Line(title::kChannelScale, {{0, 1}, {0.5f, 1.06f}, {1, 1}})}};
  return {.main = {{veil}, 0, 1}};
}

AnimatedModel AnimateDrops() { return AnimateStreaks("drops", 0.35f); }

const AnimatedModels kModels{{title::kModelSpecialModeAura,
                              [] {
                                return AnimateAura({0.f, 0.33f, 0.66f});
                              }},
                             {title::kModelPartnersAura,
                              [] {
                                return AnimateAura({0.f, 0.5f});
                              }},
                             {title::kModelPartnersWake, [] { return AnimateAura({0.25f}); }},
                             {title::kModelSpecialModeStreaks, [] { return AnimateStreaks("mode_streaks", 0.5f); }},
                             {title::kModelSpecialModeVeil, AnimateVeil},
                             {title::kModelDropsOverLand, AnimateDrops},
                             {title::kModelDropsInShowers, AnimateDrops},
                             {title::kModelDropsOverCity, AnimateDrops},
                             {title::kModelDropsOverIslands, AnimateDrops}};

}  // namespace
}  // namespace sample
