// The kinds of screen effects, with the programs and images that draw them.
#include <cmath>
#include <numbers>
#include <string>

#include "sample/painting.h"
#include "sample/sample.h"
#include "sample/writers/texture_writer.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"
#include "title/game/scenery/stage_effects.h"

namespace sample {
namespace {

using namespace title;

/// For the number of pictures that a program draws with.
std::string VertexProgram(int pictures) {
  // The number goes into the source as a macro, so that the array of coordinates has as many
  // entries as the pixel programs are fed with. The corner is taken as flat: its own z and w are
  // ignored, as if they were 0 and 1.
  return "#define PICTURES " + std::to_string(pictures) + R"(
float4 modelViewProjection[4] : register(c72);

struct Vertex {
  float4 position : POSITION;
  float2 at[PICTURES] : TEXCOORD0;
};

Vertex main(Vertex vertex) {
  float4 position = vertex.position;
  vertex.position = position.x * modelViewProjection[0] + position.y * modelViewProjection[1] + modelViewProjection[3];
  return vertex;
}
)";
}

// Only depths from 0.99 to 1 make a difference: 0.995 gives 0.5. The small image then turns this
// into the share of blur, so its texels decide at which distance the picture is sharp. That image
// is read by depth, so at[3] stays unused.
constexpr char kFocus[] = R"(
sampler2D blurred[2] : register(s0);
sampler2D depths : register(s2);
sampler2D blurByDepth : register(s3);
sampler2D scene : register(s4);

float4 main(float2 at[5] : TEXCOORD0) : COLOR0 {
  float depth = saturate(100 * (tex2D(depths, at[2]).r - 0.99));
  float blur = tex2D(blurByDepth, float2(depth, 0.5)).r;
  return lerp(tex2D(scene, at[4]), (tex2D(blurred[0], at[0]) + tex2D(blurred[1], at[1])) / 2, blur);
}
)";

// The index in at is the register of the sampler: the scene 0, the frames 1 to 4, the image 5. The
// four frames share one weight, so 0.25 keeps their brightness.
constexpr char kTrail[] = R"(
sampler2D scene : register(s0);
sampler2D frames[4] : register(s1);
sampler2D image : register(s5);
float4 mixture : register(c17);  // how much of the frames is seen, where the image is white, and the weight of each

float4 main(float2 at[6] : TEXCOORD0) : COLOR0 {
  float4 trail = 0;
  for (int i = 0; i < 4; ++i) trail += mixture.y * tex2D(frames[i], at[1 + i]);
  return lerp(tex2D(scene, at[0]), trail, mixture.x * tex2D(image, at[5]).r);
}
)";

// With a limit of 0.6 and an alpha of 2, a channel of 0.9 becomes 0.6, and one of 0.5 becomes 0
// instead of negative light.
constexpr char kGlowLimit[] = R"(
sampler2D scene : register(s0);
float4 limit : register(c17);  // what is darker doesn't shine; alpha: how strongly the rest does

float4 main(float2 at : TEXCOORD0) : COLOR0 {
  return float4(limit.a * max(tex2D(scene, at).rgb - limit.rgb, 0), 1);
}
)";
// The weights add up to 1, 4 * 0.24 + 0.04, so the blur spreads the light without adding to it.
constexpr char kGlowBlur[] = R"(
sampler2D pictures[5] : register(s0);

float4 main(float2 at[5] : TEXCOORD0) : COLOR0 {
  float4 sum = 0;
  for (int i = 0; i < 4; ++i) sum += 0.24 * tex2D(pictures[i], at[i]);
  return sum + 0.04 * tex2D(pictures[4], at[4]);
}
)";
// Multiplies what is missing from white in both pictures: 0.5 and 0.5 give 0.75, where a plain sum
// would already be 1.
constexpr char kGlowSum[] = R"(
sampler2D scene : register(s0);
sampler2D shine : register(s1);

float4 main(float2 at[2] : TEXCOORD0) : COLOR0 {
  return 1 - (1 - tex2D(scene, at[0])) * (1 - tex2D(shine, at[1]));  // never brighter than white
}
)";

// The plain mean of four samples, times the factor. A factor of 1 keeps the brightness.
constexpr char kSoften[] = R"(
sampler2D pictures[4] : register(s0);
float4 factor : register(c17);

float4 main(float2 at[4] : TEXCOORD0) : COLOR0 {
  float4 sum = 0;
  for (int i = 0; i < 4; ++i) sum += tex2D(pictures[i], at[i]);
  return factor * sum / 4;
}
)";

// With contrast and offset both at 0.5 the first line gives the colour back unchanged: 2 * 0.5 * c
// + 4 * 0.5 - 2 = c. The two sets of three vectors are the rows of matrices, saturation first and
// then tint.
constexpr char kGrade[] = R"(
sampler2D scene : register(s0);
float4 contrast : register(c16);     // half of it
float4 offset : register(c17);       // from -2 to 2, as 0 to 1
float4 saturation[3] : register(c18);
float4 tint[3] : register(c21);

float4 main(float2 at : TEXCOORD0) : COLOR0 {
  float3 color = saturate(2 * contrast.rgb * tex2D(scene, at).rgb + 4 * offset.rgb - 2);
  color = float3(dot(saturation[0].rgb, color), dot(saturation[1].rgb, color), dot(saturation[2].rgb, color));
  return float4(dot(tint[0].rgb, color), dot(tint[1].rgb, color), dot(tint[2].rgb, color), 1);
}
)";

// The colour comes from the graded picture and only the alpha from the lens image, which so
// decides where the graded picture shows.
constexpr char kLens[] = R"(
sampler2D image : register(s0);
sampler2D graded : register(s1);

float4 main(float2 at[2] : TEXCOORD0) : COLOR0 {
  return float4(tex2D(graded, at[1]).rgb, tex2D(image, at[0]).a);
}
)";

struct Effect {
  ScreenFxKind kind;
  int32_t level;
  // The largest number of coordinates that a program of the effect reads. The three of the glow
  // share one vertex program made for 5, though the first reads one and the last two.
  int pictures = 1;
  // Sources of the pixel programs, in the order in which they enter the title's table. An empty
  // list means that the effect gets no vertex program either.
  std::vector<const char*> programs = {};
};
const Effect kEffects[] = {
    {kFxLines, 0},
    {kFxGlow, 1, 5, {kGlowLimit, kGlowBlur, kGlowSum}},
    {kFxFocus, 2, 5, {kFocus}},
    {kFxSoften, 3, 4, {kSoften}},
    {kFxTrail, 4, 6, {kTrail}},
    {kFxGrade, 5, 1, {kGrade}},
    {kFxLens, 6, 2, {kLens}},
    {kFxFade, 7},
};

/// A soft ring of streaks. What the player aims at stays clear in its middle.
Painting PaintLens() {
  constexpr int kSize = 512, kStreaks = 90;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            // Moves the middle of the image to 0 and its edges to -1 and 1.
            const float right = 2 * x / kSize - 1, down = 2 * y / kSize - 1;
            const float radius = std::hypot(right, down);
            // The angle as a share of a full turn, from 0 to 1. A point straight to the right has
            // 0.5, so the seam lies at the left.
            const float around = (std::atan2(down, right) / std::numbers::pi_v<float> + 1) / 2;
            const float streak = 0.6f + 0.4f * Noise(around * kStreaks, radius * 1.5f, kStreaks);
            // The alpha is 0 within a radius of 0.35 and again from 1 on, which keeps the corners
            // clear as well. At 0.7 it is about 0.875, as the inner ramp isn't complete yet.
            return {Light{1, 1, 1} * std::pow(streak * Ramp(0.1f, 1, radius), 2.f),
                    Ramp(1, 0.7f, radius) * Ramp(0.35f, 0.75f, radius)};
          }};
}

void FillScreenEffects() {
  for (const Effect& effect : kEffects) {
    ScreenFxKindEntry& entry = screenFxKinds[effect.kind];
    // Replaces the whole entry, so it has to come before the programs are filled in.
    entry = {.level = effect.level};
    std::ranges::transform(effect.programs, entry.fragmentPrograms, AddText);
    if (!effect.programs.empty()) entry.vertexProgram = AddText(VertexProgram(effect.pictures));
  }
}

std::string MakeScreenEffectImages() {
  constexpr size_t kLensImage = 13;
  const Painting lens = PaintLens();
  // The lens must have index 13 in the package, so 13 images of a single texel fill the places 0
  // to 12 before it.
  std::vector<TextureImage> images(kLensImage, {{{1, 1, std::string(4, '\0')}}});
  images.push_back({{{uint32_t(lens.Width()), uint32_t(lens.Height()), lens.Texels()}}});
  return MakeTexturePackage(images);
}

/// In all environments: the special mode bends the light.
void FillStageEffects() {
  const LensParams lens{.lines = {{}, 0.15f, 240}, .grade = {6, 6, 0.95f, {0.94f, 1, 1.08f}}};
  // The list is made once, and the entries of all stages point to it, so a change to it shows in
  // each of them.
  const Ptr<const ScreenFxDesc> requests = AddList(std::vector{ScreenFxOf(kFxLens, lens)});
  for (StageScreenFx& effects : stageScreenFx) effects = {1, requests};
}

const Step kScreenEffects{"screen effects", [](Folder& game) {
                            FillScreenEffects();
                            FillStageEffects();
                            game.Write("data/screenfx.bin", MakeScreenEffectImages());
                          }};

}  // namespace
}  // namespace sample
