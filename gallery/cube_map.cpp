// A mirroring ball under a sky that a cube map holds.
#include <algorithm>
#include <cmath>

#include "gallery/scenes.h"
#include "gallery/shapes.h"
#include "sample/painting.h"

using namespace title;
using sample::Ramp;

namespace gallery {
namespace {

// Spreads the box over the whole picture, whatever its position, by its texture coordinates: (0,
// 0) goes to the top left corner at (-1, 1). The ray is the place on a plane one unit before the
// eye.
constexpr const char* kVertexProgram = R"(
float4 halfSize : register(c0);
void main(float4 position : POSITION, float2 at : TEXCOORD0, out float4 place : POSITION, out float2 ray : TEXCOORD0) {
  place = float4(2 * at.x - 1, 1 - 2 * at.y, 0, 1);
  ray = place.xy * halfSize.xy;
}
)";
/// The eye is at (0, 0, 3) and looks at a ball of radius 1.
constexpr const char* kFragmentProgram = R"(
samplerCUBE sky : register(s0);
float4 main(float2 ray : TEXCOORD0) : COLOR0 {
  float3 direction = normalize(float3(ray, -1));
  float approach = -3 * direction.z, root = approach * approach - 8;
  if (root > 0) {
    float3 normal = float3(0, 0, 3) + direction * (approach - sqrt(root));
    direction = reflect(direction, normal);
  }
  return texCUBE(sky, direction);
}
)";
// Half the size of that plane. The ball's rim appears at 1 / sqrt(8), about 0.354, and so fits
// into the height. The width follows the picture's shape to keep the ball round.
constexpr float kHalfHeight = 0.45f, kHalfWidth = kHalfHeight * kWidth / kHeight;
constexpr int kFaceSize = 256;

/// An evening above soft hills.
Vec4 Sky(const Vec3& direction) {
  const Vec3 sun = Vec3Normalize({-0.52f, 0.2f, -1});
  const float up = direction.y;
  const float hills = 0.5f + 0.5f * std::sin(6 * direction.x) * std::sin(6 * direction.z);
  const Vec4 ground = Mix({0.16f, 0.15f, 0.24f, 1}, {0.40f, 0.42f, 0.36f, 1}, hills * Ramp(0, -0.5f, up));
  const Vec4 air = Mix({0.98f, 0.72f, 0.50f, 1}, {0.16f, 0.26f, 0.52f, 1}, Ramp(-0.05f, 0.7f, up));
  const Vec4 color = Mix(ground, air, Ramp(-0.06f, 0.06f, up));
  // The power is even, so without the maximum a second sun would glow opposite the first. The
  // direction has to be of length 1.
  return Mix(color, {1, 0.96f, 0.84f, 1}, std::pow(std::max(Dot(direction, sun), 0.f), 60.f));
}

/// What a texel of a face is seen through.
Vec3 TexelDirection(int face, int x, int y) {
  // Through the middle of the texel: of 256, the first lies at 1 / 256 - 1 and the last at 1 - 1 /
  // 256.
  const float s = (2 * x + 1.f) / kFaceSize - 1, t = (2 * y + 1.f) / kFaceSize - 1;
  // In the usual order of cube map faces: +x, -x, +y, -y, +z, -z. DrawCubeMap counts on it when it
  // adds `face` to the first face's constant.
  const Vec3 directions[] = {{1, -t, -s}, {-1, -t, s}, {s, 1, t}, {s, -1, -t}, {s, -t, 1}, {-s, -t, -1}};
  return Vec3Normalize(directions[face]);
}

void DrawCubeMap() {
  u32 id;
  GfxGenTextures(1, &id);
  GfxBindTexture(kGfxTextureCube, id);
  for (int face = 0; face < 6; ++face) {
    std::vector<uint8_t> texels;
    for (int i = 0; i < kFaceSize * kFaceSize; ++i) {
      const Picture::Pixel pixel = ToPixel(Sky(TexelDirection(face, i % kFaceSize, i / kFaceSize)));
      texels.insert(texels.end(), pixel.begin(), pixel.end());
    }
    GfxTexImage2D(kGfxTextureCubeFace0 + face, 0, kGfxRgba8, kFaceSize, kFaceSize, kGfxUnsignedByte, texels);
  }
  UseProgram(kGfxVertexProgram, kVertexProgram);
  UseProgram(kGfxFragmentProgram, kFragmentProgram);
  // Fills c0, the register of halfSize. LookAtCubeMap builds its rays from the same two constants.
  GfxSetProgramParam4f(kGfxVertexProgram, 0, {kHalfWidth, kHalfHeight});
  DrawBox(kWholePicture, {1, 1, 1, 1});
}

Vec4 LookAtCubeMap(float x, float y) {
  const Vec3 eye{0, 0, 3};
  // The picture's y goes down and the scene's goes up, hence the opposite signs.
  const Vec3 ray = Vec3Normalize({kHalfWidth * (2 * x / kWidth - 1), kHalfHeight * (1 - 2 * y / kHeight), -1});
  // The same quadratic as in the fragment program, whose 8 is the squared distance of the eye, 9,
  // less the squared radius. In the middle of the picture approach is 3 and root is 1, so the ray
  // hits after 2 units, at (0, 0, 1), and goes back along +z.
  const float approach = -Dot(eye, ray), root = approach * approach - LengthSquared(eye) + 1;
  if (root < 0) return Sky(ray);
  // The ball has radius 1 and lies at the origin, so the place that was hit is its own normal.
  const Vec3 normal = eye + ray * (approach - std::sqrt(root));
  return Sky(ray - normal * (2 * Dot(ray, normal)));
}

}  // namespace

const Scene kCubeMap{"cube_map", DrawCubeMap, LookAtCubeMap};

}  // namespace gallery
