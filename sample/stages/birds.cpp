// Birds: gulls over the islands, and others high between the walls of the canyon. They pass by as the land does.
#include <cmath>

#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

/// With its wings up or down.
Model MakeBird(const char* name, float lift, const Vec4& color) {
  MeshBuilder bird(0);
  const Vec3 beak{0, 0, -1.3f}, tail{0, 0, 1.2f};
  for (const float side : {-1.f, 1.f}) {
    // Lift scales only the heights: at 1 the tip is 0.8 above the body, at -0.5 it is 0.4 below.
    const Vec3 shoulder{0.9f * side, 0.45f * lift, -0.3f}, tip{2.6f * side, 0.8f * lift, 0.5f};
    const Vec3 inner[] = {beak, shoulder, tail}, outer[] = {beak * 0.5f, shoulder, tip, shoulder + Vec3{0, 0, 0.7f}};
    // Each triangle is added twice, facing up and down, since the wings are seen from both sides.
    for (const float up : {-1.f, 1.f}) {
      bird.AddFace(inner, {0, up, 0});
      // Leaves out the first point, so the outer wing is a triangle from the shoulder on.
      bird.AddFace(std::span(outer).subspan(1), {0, up, 0});
    }
  }
  bird.MapColor([&](const MeshVertex&) { return color; });
  return {name, {MakeMaterial("basic", -1)}, {bird.Finish()}};
}

/// From far ahead to behind the player, again and again.
struct Flock {
  const char *mesh, *otherMesh;
  int count;
  // Heights, then the distance to the side at which the birds begin; they spread over 90 more from
  // there.
  float lowest, highest, nearest, size;
};
AnimatedModel Animate(const Flock& flock) {
  constexpr float kTime = 7, kFrom = -1900, kTo = 200;
  AnimatedModel model{.main = {{}, 0, kTime}};
  for (int i = 0; i < flock.count; ++i) {
    // Fractions of multiples of 0.618 scatter the birds evenly and alike in every build: 0.618,
    // 0.236, 0.854.
    const float who = std::fmod(0.618f * float(i + 1), 1.f), side = i % 2 ? -1.f : 1.f;
    // Birds come in groups of four, close together within a group. Bird 5 begins at 0.13 + 0.06 =
    // 0.19 of the way, which is -1501.
    const float begin = std::fmod(0.13f * float(i / 4) + 0.012f * float(i), 1.f), now = std::lerp(kFrom, kTo, begin);
    // When the bird reaches kTo. For bird 5 that is 5.67 seconds; it then jumps back to kFrom and
    // is at its first place again at kTime, so the loop closes at an even speed of 300 per second.
    const float end = kTime * (1 - begin);
    model.main.nodes.push_back(
        {.resource = i % 3 ? flock.mesh : flock.otherMesh,
         .flags = title::kNodeClipLoops,
         .translation = {side * (flock.nearest + 90 * who), std::lerp(flock.lowest, flock.highest, who), now},
         .angles = {0, 0.5f * side, 0.3f * side},
         .scale = {flock.size, flock.size, flock.size},
         .curves = {
             Line(title::kChannelTranslation + 2, {{0, now}, {end, kTo}, {end + 0.001f, kFrom}, {kTime, now}})}});
  }
  return model;
}

constexpr float kSea = 75;  ///< above the place of the flock over the islands
const AnimatedModels kModels{{title::kModelBirdsOverCanyon,
                              [] {
                                // One mesh serves as both, as these birds have a single pose.
                                return Animate({"eagle", "eagle", 4, 190, 230, 30, 1.6f});
                              }},
                             {title::kModelBirdsOverIslands, [] {
                                return Animate({"gull_up", "gull_down", 14, kSea + 18, kSea + 70, 24, 1.3f});
                              }}};

}  // namespace

// Animate() refers to these models by name, so the names here and in kModels have to agree.
std::vector<Model> MakeBirds() {
  constexpr Vec4 kWhite{1.1f, 1.1f, 1.15f, 1}, kBrown{0.16f, 0.12f, 0.1f, 1};
  return {MakeBird("gull_up", 1, kWhite), MakeBird("gull_down", -0.5f, kWhite), MakeBird("eagle", 0.35f, kBrown)};
}

}  // namespace sample
