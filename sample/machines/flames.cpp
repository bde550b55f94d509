// What burns behind engines and in front of guns, and the shock wave of an aircraft that starts to boost. Models for an
// engine or a muzzle of one metre; flames burn along z.
#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

constexpr int kMeshBank = 4;

/// Thick at the beginning, with a bright heart.
struct Flame {
  const char* name;
  float length, width;
  Vec4 hot, cold;  ///< at its beginning and its end; w tells how brightly it burns
};

Model MakeFlame(const Flame& source) {
  const auto& [name, length, width, hot, cold] = source;
  MeshBuilder flame(0);
  for (const float part : {1.f, 0.65f, 0.35f}) {
    const float radius = width * part, end = length * (0.4f + 0.6f * part);
    flame.AddBody({{0, 0, radius * 0.9f, radius * 0.9f},
                   {end * 0.12f, 0, radius, radius},
                   {end * 0.35f, 0, radius * 0.8f, radius * 0.8f},
                   {end * 0.65f, 0, radius * 0.45f, radius * 0.45f},
                   {end, 0, 0.01f, 0.01f}},
                  0, 14);
  }
  flame.MapColor([&source](const MeshVertex& vertex) -> Vec4 {
    const float left = 1 - vertex.position.z / source.length;
    const float heat = left * (1 - 0.8f * std::hypot(vertex.position.x, vertex.position.y) / source.width);
    Vec4 color = source.hot * heat + source.cold * (1 - heat);
    color.w = color.w * left * left;
    return color;
  });
  return {name, {MakeLight()}, {flame.Finish()}};
}

/// A disc of light in the plane of x and y.
Model MakeGlow(const char* name, float size, const Vec4& middle) {
  MeshBuilder glow(0);
  glow.AddBody({{0.3f, 0, 0.01f, 0.01f},
                {0.2f, 0, size * 0.25f, size * 0.25f},
                {0.1f, 0, size * 0.5f, size * 0.5f},
                {0, 0, size, size}},
               0, 24);
  glow.MapColor([&middle](const MeshVertex& vertex) {
    Vec4 color = middle;
    const float light = vertex.position.z / 0.3f;
    color.w = color.w * light * light;
    return color;
  });
  return {name, {MakeLight()}, {glow.Finish()}};
}

/// A ring of mist across z.
Model MakeMist() {
  MeshBuilder mist(0);
  mist.AddBody({{-0.1f, 0, 0.7f, 0.7f}, {-0.02f, 0, 0.95f, 0.95f}, {0.02f, 0, 1, 1}, {0.15f, 0, 0.8f, 0.8f}}, 0, 48);
  mist.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return {0.8f, 0.9f, 1, std::hypot(vertex.position.x, vertex.position.y) > 0.9f ? 0.5f : 0};
  });
  return {"mist", {MakeLight()}, {mist.Finish()}};
}

/// The fire of a muzzle: so many tongues, and one along the barrel.
Model MakeFlash(const char* name, int tongues) {
  MeshBuilder flash(0);
  flash.AddBody({{0, 0, 0.12f, 0.12f}, {0.5f, 0, 0.3f, 0.3f}, {2.4f, 0, 0.01f, 0.01f}}, 0, 10);
  for (int i = 0; i < tongues; ++i) {
    const float angle = kCircle * float(i) / float(tongues);
    const Vec3 out{std::cos(angle), std::sin(angle), 0.6f}, side{-std::sin(angle) * 0.18f, std::cos(angle) * 0.18f, 0};
    const Vec3 corners[] = {{0, 0, 0.1f}, out * 0.4f + side, out, out * 0.4f - side};
    flash.AddFace(corners, {0, 0, 1});
  }
  flash.MapColor([](const MeshVertex& vertex) -> Vec4 {
    const float distance = title::Length(vertex.position);
    return {1, 0.9f - 0.2f * distance, 0.6f - 0.25f * distance, std::max(0.f, 1 - 0.4f * distance)};
  });
  return {name, {MakeLight()}, {flash.Finish()}};
}

constexpr const char* kFlashNames[] = {"flash_3", "flash_4", "flash_5"};

Bank MakeFire() {
  return {{MakeGlow("engine_glow", 3.2f, {1, 0.5f, 0.2f, 0.4f}),
           MakeFlame({"engine_trail", 22, 0.75f, {1, 0.45f, 0.2f, 0.2f}, {0.7f, 0.15f, 0.1f, 0.1f}}),
           MakeFlame({"engine_plume", 9, 0.95f, {0.6f, 0.7f, 1, 0.45f}, {0.9f, 0.25f, 0.3f, 0.2f}}),
           MakeFlame({"engine_core", 6, 0.85f, {1, 0.75f, 0.45f, 0.5f}, {1, 0.25f, 0.05f, 0.3f}}),
           MakeFlame({"simple_flame", 5, 0.8f, {1, 0.75f, 0.45f, 0.5f}, {1, 0.25f, 0.05f, 0.3f}}), MakeMist(),
           MakeFlash(kFlashNames[0], 3), MakeFlash(kFlashNames[1], 4), MakeFlash(kFlashNames[2], 5)},
          {}};
}
const Banks kBanks{{kMeshBank, {"fire", MakeFire}}};

std::function<AnimatedModel()> Showing(const char* mesh, uint32_t flags = 0) {
  return [=] { return AnimatedModel{.main = {{{.resource = mesh, .flags = flags}}, 0, 1}}; };
}

/// Runs back along the aircraft while it grows and fades.
AnimatedModel AnimateShockWave() {
  constexpr float kTime = 0.7f;
  const AnimatedNode wave{.resource = "mist",
                          .curves = {Line(title::kChannelTranslation + 2, {{0, -4}, {kTime, 14}}),
                                     Line(title::kChannelScale, {{0, 1}, {kTime, 11}}),
                                     Line(title::kChannelScale + 1, {{0, 1}, {kTime, 11}}),
                                     Line(title::kChannelScale + 2, {{0, 1}, {kTime, 6}}),
                                     Line(title::kChannelTransparency, {{0, 0}, {kTime, 1}})}};
  return {.main = {{wave}, 0, kTime}};
}

/// An engine that burns in a scene. The title dims the third part, its shine.
AnimatedModel AnimateFarGlow() {
  return {.main = {{{.resource = "engine_core"},
                    {.resource = "engine_plume"},
                    {.resource = "engine_glow", .flags = title::kNodeFacesView}},
                   0,
                   1}};
}

const AnimatedModels kModels{{title::kModelFarEngine, AnimateFarGlow},
                             {title::kModelEngineGlow, Showing("engine_glow", title::kNodeFacesView)},
                             {title::kModelEngineTrail, Showing("engine_trail")},
                             {title::kModelEnginePlume, Showing("engine_plume")},
                             {title::kModelEngineCore, Showing("engine_core")},
                             {title::kModelMuzzleFlash1, Showing(kFlashNames[0])},
                             {title::kModelMuzzleFlash2, Showing(kFlashNames[1])},
                             {title::kModelMuzzleFlash3, Showing(kFlashNames[2])},
                             {title::kModelShockWave, AnimateShockWave},
                             {title::kModelSimpleFlame, Showing("simple_flame")}};

}  // namespace
}  // namespace sample
