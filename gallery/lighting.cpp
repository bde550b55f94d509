// Gates in colored light and fog, drawn by programs that read the renderer's lights.
#include <algorithm>

#include "gallery/scenes.h"
#include "gallery/shapes.h"
#include "gallery/solids.h"

using namespace title;

namespace gallery {
namespace {

// The matrix registers are its columns, and the position's w is taken as 1. Normals aren't scaled
// to length 1 here, so they must arrive that way. A light behind a face still adds its ambient
// part, but no diffuse, because the cosine is cut off at 0.
constexpr const char* kVertexProgram = R"(
float4 directions[3] : register(c0);  // towards the lights
float4 modelViewProjection[4] : register(c72);
float4 lights[6] : register(c108);  // ambient and diffuse for each

void main(float4 position : POSITION, float3 normal : NORMAL, float4 color : COLOR0,
          out float4 place : POSITION, out float4 lit : COLOR0, out float depth : TEXCOORD0) {
  place = position.x * modelViewProjection[0] + position.y * modelViewProjection[1] +
          position.z * modelViewProjection[2] + modelViewProjection[3];
  depth = place.w;
  float4 light = 0;
  for (int i = 0; i < 3; ++i) light += lights[2 * i] + lights[2 * i + 1] * max(dot(normal, directions[i].xyz), 0);
  lit = color * light;
}
)";
// The share of the lit color falls from 1 at the fog's start to 0 at its end: with 4 and 30, a
// depth of 17 gives (30 - 17) / 26 = 0.5. Without `saturate`, nearer places would overshoot the
// lit color.
constexpr const char* kFragmentProgram = R"(
float4 haze : register(c0);
float4 fog : register(c28);  // density, start, end, 1 / (end - start)

float4 main(float4 lit : COLOR0, float depth : TEXCOORD0) : COLOR0 {
  return lerp(haze, lit, saturate((fog.z - depth) * fog.w));
}
)";

struct Light {
  Vec3 direction;
  Vec4 ambient, diffuse;
};
// The directions have length 1, as 0.36, 0.48 and 0.8 do, and nothing scales them later. The
// vertex program's loop and arrays are fixed at three lights, so a fourth needs changes there too.
const Light kLights[] = {{{0.36f, 0.48f, 0.8f}, {0.16f, 0.15f, 0.2f}, {0.95f, 0.8f, 0.6f}},
                         {{-0.96f, 0, 0.28f}, {0.05f, 0.06f, 0.1f}, {0.2f, 0.35f, 0.7f}},
                         {{0, 0.8f, -0.6f}, {0.03f, 0.04f, 0.03f}, {0.15f, 0.35f, 0.3f}}};
const Vec4 kHaze{0.62f, 0.66f, 0.78f, 1};
constexpr float kFogStart = 4, kFogEnd = 30;

const Camera kCamera{{1.9f, 1.9f, 9.6f}, {-0.5f, 1.6f, 0}};

const std::vector<Face>& Gates() {
  static const std::vector<Face> faces = [] {
    const Vec4 moss{0.58f, 0.66f, 0.42f, 1}, paint{1, 0.36f, 0.24f, 1}, roof{0.42f, 0.36f, 0.42f, 1};
    // Takes whole sizes and halves them, as a block's axes reach from its center to its sides.
    const auto block = [](const Vec3& center, const Vec3& size, const Vec4& color) {
      return Block{center, {{size.x / 2, 0, 0}, {0, size.y / 2, 0}, {0, 0, size.z / 2}}, color};
    };
    // The ground's top lies at -0.1 + 0.2 / 2 = 0, just where the posts, 3 high around 1.5, begin.
    std::vector<Block> blocks = {block({0, -0.1f, -10}, {40, 0.2f, 36}, moss)};
    for (int i = 0; i < 8; ++i) {
      const float z = 5 - 2.8f * i;
      for (int side : {-1, 1}) blocks.push_back(block({side * 1.5f, 1.5f, z}, {0.3f, 3, 0.3f}, paint));
      blocks.push_back(block({0, 2.4f, z}, {3.8f, 0.24f, 0.2f}, paint));
      blocks.push_back(block({0, 3.15f, z}, {4.6f, 0.3f, 0.45f}, roof));
    }
    return FacesOf(blocks);
  }();
  return faces;
}

// The background comes first, while coordinates are still pixels and no program is in use. It has
// the color that the fog fades to, so distant gates melt into it.
void DrawLighting() {
  DrawBox(kWholePicture, kHaze);
  for (uint32_t i = 0; i < std::size(kLights); ++i) {
    const auto& [direction, ambient, diffuse] = kLights[i];
    GfxLightfv(kGfxLight0 + i, kGfxAmbient, ambient);
    GfxLightfv(kGfxLight0 + i, kGfxDiffuse, diffuse);
    GfxSetProgramParam4f(kGfxVertexProgram, i, {direction.x, direction.y, direction.z, 0});
  }
  GfxFogf(kGfxFogStart, kFogStart);
  GfxFogf(kGfxFogEnd, kFogEnd);
  GfxSetProgramParam4f(kGfxFragmentProgram, 0, kHaze);
  UseProgram(kGfxVertexProgram, kVertexProgram);
  UseProgram(kGfxFragmentProgram, kFragmentProgram);
  kCamera.Use();
  GfxEnable(kGfxDepthTest);
  DrawFaces(Gates());
}

// Repeats both programs for the face that the line of sight hits; the lights, the haze and the
// fog's range must stay shared with `DrawLighting`.
Vec4 LookAtLighting(float x, float y) {
  const auto hit = kCamera.Find(Gates(), x, y);
  if (!hit) return kHaze;
  Vec4 light{};
  for (const auto& [direction, ambient, diffuse] : kLights) {
    light = light + ambient + diffuse * std::max(Dot(hit->face->Normal(), direction), 0.f);
  }
  return Mix(kHaze, Multiply(hit->face->color, light),
             std::clamp((kFogEnd - hit->depth) / (kFogEnd - kFogStart), 0.f, 1.f));
}

}  // namespace

const Scene kLighting{"lighting", DrawLighting, LookAtLighting};

}  // namespace gallery
