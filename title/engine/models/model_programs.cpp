/*
 * Draws models with two programs put together from text: the program switches become #define
 * lines, and these lines in front of the two sources below form one vertex or one fragment
 * program. ModelProgramsBind reads the switches, writes both sets of definitions and binds the
 * pair. FindProgram keeps each program under its definitions, so a combination of switches that
 * comes back costs a lookup and no second compilation. Both halves share the struct Surface and
 * must agree on LANDSCAPE, which adds a field to it. The switches have to be set before the call,
 * as later changes don't reach programs that are already bound.
 */
#include "title/engine/models/model_programs.h"

#include <fmt/format.h>

#include <map>

#include "title/engine/models/program_switches.h"
#include "title/engine/render/gfx.h"

namespace title {

// The two halves number their registers apart: c0 is the eye for vertices and globalColor for
// fragments. modelMatrices fills c24 to c47, room for eight matrices right below mixture, and
// Transform takes an offset in registers, so the third matrix is 6, not 2. Unshadowed compares a
// grid of 4 by 4 samples, and each nearer one takes 1/16: four of them leave 0.75. Outside the map
// it takes no samples and the place stays lit. Depths count as 1 at most, so a map that holds 1
// shades nothing behind it. With haze from 100 and hazeLimits.w 0.01, it is half there at 150.
const char* const kProgramRegisters = R"(
// What the renderer hands to every program, by register. Positions, directions and distances are those of the world.

#if VERTEX_PROGRAM

float4 eye : register(c0);
float4 skyLight : register(c4);     // comes on top as far as a surface looks up, and is taken off as it looks down
float4 groundLight : register(c5);  // reaches every surface
float4 lampPositions[2] : register(c6);
float4 lampFalloffs[2] : register(c8);       // x: whether it is on; y times the distance + z: how much arrives
float4 textureWays[4] : register(c10);       // how far textures have moved, where they do
float4 modelMatrices[24] : register(c24);    // three rows for each instance
float4 mixture : register(c48);              // of two models: x of the first and y of the second
float4 worldToClip[4] : register(c80);       // columns
float4 worldToShadows[4] : register(c88);    // the same, to the shadow map
float4 worldToClouds[4] : register(c92);     // to the texture that moves over the scene
float4 worldToSoftShadows[4] : register(c96);
float4 textureMatrices[6] : register(c100);  // two rows for each texture
float4 lampColors[4] : register(c110);       // ambient and diffuse, for each lamp
float4 materialColors[2] : register(c116);   // ambient, diffuse

#define Multiply(place, columns) \
  ((place).x * columns[0] + (place).y * columns[1] + (place).z * columns[2] + columns[3])
float4 ToClip(float3 position) { return Multiply(position, worldToClip); }

/// Turns a vector by a model matrix, which is named by the first of its three registers.
float3 Transform(float firstRow, float4 v) {
  int row = int(firstRow);
  return float3(dot(modelMatrices[row], v), dot(modelMatrices[row + 1], v), dot(modelMatrices[row + 2], v));
}

#else

float4 globalColor : register(c0);   // the exposure, and the tint of what is drawn
float4 sunDirection : register(c2);  // towards it
float4 passLimits : register(c3);    // x: the least alpha that is drawn
float4 hazeColor : register(c9);     // alpha 0: there is none
float4 water : register(c11);        // x: 1 where there is any
float4 hazeLimits : register(c28);   // y: where it begins; w: 1 / the distance to where nothing is seen any more
float4 sunLight : register(c30);
float4 specularColor : register(c34);
float4 emission : register(c35);
float4 shininess : register(c36);

sampler2D mirror : register(s6);        // the scene as water shows it
sampler2D shadowMap : register(s7);     // how far from the light the first thing is
sampler2D cloudShadows : register(s8);  // red: how dark they are
sampler2D softShadows : register(s9);   // how much light arrives

/// How much light gets past what the shadow map holds. The edge is the softer, the farther behind it a place lies.
float Unshadowed(float3 place) {
  float2 border = min(place.xy, 1 - place.xy);
  int samples = min(border.x, border.y) > 0 ? 16 : 0;
  float spread = lerp(0.0007, 0.0014, saturate(2 * place.z - 1));
  float light = 1;
  for (int i = 0; i < samples; ++i) {
    float2 aside = spread * (float2(i % 4, i / 4) - 1.5);
    float first = tex2Dlod(shadowMap, float4(place.x + aside.x, 1 - place.y + aside.y, 0, 0)).r;
    if (first < min(place.z, 1)) light -= 1 / 16.0;
  }
  return light;
}
float SoftlyUnshadowed(float2 place) {
  float2 border = min(place, 1 - place);
  return min(border.x, border.y) > 0 ? tex2D(softShadows, float2(place.x, 1 - place.y)).r : 1;
}

/// How much of the sun's glow an eye sees that looks this way.
float SunGlow(float3 direction, float sharpness) {
  return pow(saturate(dot(direction, sunDirection.xyz)), sharpness);
}

/// The haze glows where the sun shines through.
float3 HazeLight(float3 direction) { return hazeColor.rgb + 0.25 * sunLight.rgb * SunGlow(direction, 8); }

/// Far things fade into the haze.
float3 InHaze(float3 color, float3 toEye) {
  float distance = length(toEye);
  float depth = smoothstep(0, 1, (distance - hazeLimits.y) * hazeLimits.w);
  return lerp(color, HazeLight(-toEye / distance), hazeColor.a * depth);
}

#endif
)";

// Weights are divided by their sum, so 2 and 2 act as 0.5 each, but the sum must not be 0. A lamp
// with falloff y -0.1 and z 1 gives 0.6 of its light at distance 4 and none from 10 on. Fragments
// don't get POSITION, so onMirror carries clip x, y and w to them for the place in the mirror: the
// middle of the screen becomes 0.5, 0.5. The alpha test comes before light and haze. The sky comes
// after the haze, since it replaces what has faded wholly, and takes its clouds from the unlit
// color in texel.
const char* const kModelProgram = R"(
// Models in the light of the sun, the sky, the ground and two lamps.
//
//   VERTEX_COLORS  whether vertices have colors
//   LIT            otherwise colors are shown as they are
//   BLENDING       1: each vertex is moved by up to four matrices; 2: it lies between those of two models
//   HAZE
//   TEXTURE_0      the surface's color
//   TEXTURE_1      1: darkens it, as a shadow or dirt; 2: adds to it; 3: covers it like a decal
//   TEXTURE_2      darkens it, too
//   REFLECTION     1, 2: what the surface mirrors is the cube in texture 0 or 1
//   SHADOW         1: takes shadows; 2: takes the softened ones
//   CLOUDS         whether the shadows of clouds move over it
//   LANDSCAPE      whether it may be water or the sky: one lies at height 0, the other behind the haze

struct Surface {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float4 color : COLOR0;
  float2 coordinates[3] : TEXCOORD0;
  float3 normal : TEXCOORD3;
  float3 toEye : TEXCOORD4;
  float3 light : TEXCOORD5;  // all but the sun's
  float3 inShadows : TEXCOORD6;
  float4 inClouds : TEXCOORD7;  // and in the softened shadows
#if LANDSCAPE
  float4 onMirror : TEXCOORD8;  // w: height
#endif
};

#if VERTEX_PROGRAM

struct Vertex {
  float3 position : POSITION0;
  float3 normal : NORMAL0;
  float4 coordinates[3] : TEXCOORD0;
  float4 matrices : BLENDINDICES0;
#if VERTEX_COLORS
  float4 color : COLOR0;
#endif
#if BLENDING == 1
  float4 weights : BLENDWEIGHT0;
#elif BLENDING == 2
  float3 otherPosition : POSITION1;
  float3 otherNormal : NORMAL1;
#endif
};

float3 LampLight(int lamp, float3 position, float3 normal) {
  float3 toLamp = lampPositions[lamp].xyz - position;
  float distance = length(toLamp);
  float4 falloff = lampFalloffs[lamp];
  float arriving = falloff.x * saturate(falloff.y * distance + falloff.z);
  return arriving * saturate(dot(normal, toLamp) / max(distance, 0.001)) * lampColors[2 * lamp + 1].rgb;
}

Surface main(Vertex vertex) {
  float3 position = vertex.position, normal = vertex.normal;
#if BLENDING == 2
  position = mixture.x * position + mixture.y * vertex.otherPosition;
  normal = mixture.x * normal + mixture.y * vertex.otherNormal;
#endif

  Surface surface;
#if BLENDING == 1
  float3 blendedPosition = 0, blendedNormal = 0;
  float4 weights = vertex.weights / dot(vertex.weights, 1);
  for (int i = 0; i < 4; ++i) {
    blendedPosition += weights[i] * Transform(vertex.matrices[i], float4(position, 1));
    blendedNormal += weights[i] * Transform(vertex.matrices[i], float4(normal, 0));
  }
  position = blendedPosition;
  normal = normalize(blendedNormal);
#else
  position = Transform(vertex.matrices.x, float4(position, 1));
  normal = normalize(Transform(vertex.matrices.x, float4(normal, 0)));
#endif
  surface.position = ToClip(position);
  surface.normal = normal;
  surface.toEye = eye.xyz - position;
  surface.inShadows = Multiply(position, worldToShadows).xyz;
  surface.inClouds = float4(Multiply(position, worldToClouds).xy, Multiply(position, worldToSoftShadows).xy);
#if LANDSCAPE
  surface.onMirror = float4(surface.position.xyw, position.y);
#endif

  surface.color = materialColors[1];
#if VERTEX_COLORS
  surface.color *= vertex.color;
#endif
  surface.light = materialColors[0].rgb * (groundLight.rgb + normal.y * skyLight.rgb);
  for (int lamp = 0; lamp < 2; ++lamp) surface.light += LampLight(lamp, position, normal);

  for (int unit = 0; unit < 3; ++unit) {
    surface.coordinates[unit] = float2(dot(vertex.coordinates[unit], textureMatrices[2 * unit]),
                                       dot(vertex.coordinates[unit], textureMatrices[2 * unit + 1]));
  }
  return surface;
}

#else

#if REFLECTION == 1
samplerCUBE surroundings : register(s0);
#elif REFLECTION == 2
samplerCUBE surroundings : register(s1);
#endif
#if TEXTURE_0
sampler2D colors : register(s0);
#endif
#if TEXTURE_1
sampler2D layer : register(s1);
#endif
#if TEXTURE_2
sampler2D shades : register(s2);
#endif

float4 SurfaceColor(Surface surface) {
  float4 color = surface.color;
#if TEXTURE_0
  color *= tex2D(colors, surface.coordinates[0]);
#endif
#if TEXTURE_1
  float4 texel = tex2D(layer, surface.coordinates[1]);
#if TEXTURE_1 == 1
  color *= texel;
#elif TEXTURE_1 == 2
  color.rgb += texel.rgb;
#else
  color.rgb = lerp(color.rgb, texel.rgb, texel.a);
#endif
#endif
#if TEXTURE_2
  color.rgb *= tex2D(shades, surface.coordinates[2]).rgb;
#endif
  return color;
}

#if LANDSCAPE
/// Darker the higher one looks. A texture shows where there are clouds.
float3 SkyColor(float3 direction, float3 clouds) {
  float3 air = lerp(1, float3(0.35, 0.5, 0.8), smoothstep(0, 0.8, direction.y));
  return HazeLight(direction) * air * lerp(0.85, 1.25, saturate(dot(clouds, 1 / 3.0)));
}

/// Dark, and the more like a mirror, the flatter one looks at it.
float3 WaterColor(float3 color, float3 onMirror, float steepness) {
  float2 place = 0.5 + float2(0.5, -0.5) * onMirror.xy / onMirror.z;
  return lerp(color * float3(0.04, 0.16, 0.22), tex2D(mirror, place).rgb, lerp(0.1, 0.9, pow(1 - steepness, 3)));
}
#endif

float4 main(Surface surface) : COLOR0 {
  float4 color = SurfaceColor(surface);
  if (color.a < passLimits.x) discard;
  float3 texel = color.rgb;

  float3 normal = normalize(surface.normal), toEye = normalize(surface.toEye);
#if REFLECTION
  float edge = pow(1 - saturate(dot(normal, toEye)), 4);  // surfaces mirror more, the flatter one looks at them
  color.rgb = lerp(color.rgb, texCUBE(surroundings, reflect(-toEye, normal)).rgb, lerp(0.25, 0.9, edge));
#endif
#if LIT
  float sunlit = saturate((dot(normal, sunDirection.xyz) + 0.15) / 1.15);  // soft at the edge of its shadow
#if SHADOW == 1
  sunlit *= Unshadowed(surface.inShadows);
#elif SHADOW == 2
  sunlit *= SoftlyUnshadowed(surface.inClouds.zw);
#endif
#if CLOUDS
  sunlit *= 1 - tex2D(cloudShadows, surface.inClouds.xy).r;
#endif
  color.rgb *= surface.light + sunlit * sunLight.rgb;
  float3 halfway = normalize(sunDirection.xyz + toEye);
  float gloss = pow(saturate(dot(normal, halfway)), max(shininess.x, 1));
  color.rgb += sunlit * gloss * specularColor.rgb * sunLight.rgb + emission.rgb;
#if LANDSCAPE
  float isWater = water.x * step(0.99, normal.y) * step(abs(surface.onMirror.w), 0.5);
  color.rgb = lerp(color.rgb, WaterColor(color.rgb, surface.onMirror.xyz, saturate(toEye.y)), isWater);
#endif
#endif
#if HAZE
  color.rgb = InHaze(color.rgb, surface.toEye);
#if LANDSCAPE
  float isSky = hazeColor.a * step(1, (length(surface.toEye) - hazeLimits.y) * hazeLimits.w);
  color.rgb = lerp(color.rgb, SkyColor(-toEye, texel), isSky);
#endif
#endif
  return color * globalColor;
}

#endif
)";

namespace {

/// Compiled when it is asked for first.
uint32_t FindProgram(uint32_t target, const std::string& definitions) {
  // The key is the definitions alone, without the target. That is enough because vertex
  // definitions begin with VERTEX_PROGRAM and fragment definitions never have it, so the two kinds
  // can't share an entry. Entries stay until the process ends.
  static std::map<std::string, uint32_t> programs;
  // A single lookup serves both cases: try_emplace adds an entry with program 0 if the key is new
  // and otherwise leaves the one that is there, and isNew tells which it was.
  const auto [found, isNew] = programs.try_emplace(definitions);
  if (isNew) {
    u32 program;
    GfxGenPrograms(1, &program);
    // The source goes to whatever is bound to the target, so the new program has to be bound
    // first. This replaces what was bound there, and a program found in the map isn't bound at
    // all, so callers can't rely on the binding after this function.
    GfxBindProgram(target, program);
    // The definitions must come first, because the sources test them with #if from their
    // beginning. A name without a definition counts as 0 there: this is how fragment definitions,
    // which leave out VERTEX_PROGRAM, reach the #else halves.
    GfxProgramString(target, definitions + kProgramRegisters + kModelProgram);
    found->second = program;
  }
  return found->second;
}

}  // namespace

// Works in three steps: it turns switches into vertex definitions, settles which textures count as
// colors and which one as a reflection for the fragment definitions, and then finds and binds both
// programs. It doesn't enable the targets; ResourceSetBindVariant does that after the call.
void ModelProgramsBind() {
  // Turns every value but 0 into 1. This keeps the number of different definitions small, so that
  // values 1 and 9 of a plain on-or-off switch share one program.
  const auto isOn = [](int number) { return ProgramSwitchGet(number) ? 1 : 0; };
  // Blending goes in as its number, since 1 and 2 select different code and different vertex
  // inputs. Any other number gives the plain path with one matrix for each vertex.
  const std::string vertex =
      fmt::format("#define VERTEX_PROGRAM 1\n#define VERTEX_COLORS {}\n#define BLENDING {}\n#define LANDSCAPE 1\n",
                  isOn(kSwitchVertexColors), ProgramSwitchGet(kSwitchBlending));

  int32_t textures[3];
  for (int i = 0; i < 3; ++i) {
    // The relief switches run parallel to the texture switches, so unit i is left out when its
    // relief switch is on: such a texture holds no color. Otherwise the number itself is passed
    // on, because TEXTURE_1 tells darkening, adding and covering apart by 1, 2 and 3.
    textures[i] = isOn(kSwitchFirstRelief + i) ? 0 : ProgramSwitchGet(kSwitchFirstTexture + i);
  }
  // A texture without coordinates of its own only shows where it is a cube that the surface mirrors.
  const int32_t generated = ProgramSwitchGet(kSwitchGeneratedTexture);
  // The switch counts textures from 1 and the array from 0, so 2 clears textures[1]. For a cube
  // this is also needed because surroundings takes the register of that texture, s0 or s1, and a
  // flat sampler declared at the same place would clash with it.
  if (generated >= 1 && generated <= 3) textures[generated - 1] = 0;
  // Only the first two units have a register for the cube in the source. With a cube, 2 gives
  // TEXTURE_1 0 and REFLECTION 2; with 3, or without a cube, the texture is dropped and nothing is
  // mirrored.
  const bool mirrors = isOn(kSwitchCubeTexture) && (generated == 1 || generated == 2);
  // The order and spelling of these lines are part of the key in FindProgram, so the same switches
  // have to give the same text each time.
  const std::string fragment = fmt::format(
      "#define HAZE {}\n#define LIT {}\n#define TEXTURE_0 {}\n#define TEXTURE_1 {}\n#define TEXTURE_2 {}\n"
      "#define REFLECTION {}\n#define SHADOW {}\n#define LANDSCAPE 1\n",
      isOn(kSwitchFog), isOn(kSwitchLight), textures[0], textures[1], textures[2], mirrors ? generated : 0,
      ProgramSwitchGet(kSwitchShadow));

  // Both are looked up before either is bound for drawing, because building a new one changes the
  // binding of its target.
  const uint32_t vertexProgram = FindProgram(kGfxVertexProgram, vertex);
  const uint32_t fragmentProgram = FindProgram(kGfxFragmentProgram, fragment);
  // Needed even though FindProgram binds what it builds: when the program comes from the map,
  // another one may still be bound to the target.
  GfxBindProgram(kGfxVertexProgram, vertexProgram);
  GfxBindProgram(kGfxFragmentProgram, fragmentProgram);
}

}  // namespace title
