/*
 * Turns the environment that holds now, the global color and the direction of light 0 into
 * constants for vertex and fragment programs, along with the renderer's own fog state.
 * RenderApplyFog fetches the environment once and hands its parts to helpers, which write separate
 * constants and keep nothing between calls.
 */
#include "title/engine/lighting/fog.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/color.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

// RenderSetSkyConstants picks the members through pointers to members, so that one formula serves
// red, green and blue.
struct ColorValues {
  const Constant<float> red, green, blue;
};

// The sun's light on its way through the air. Wavelengths are in micrometres.
const ColorValues kWavelengths{{0x8201E8A4, 0.65f}, {0x8201E8A0, 0.57f}, {0x8201E89C, 0.475f}};
// A negative exponent makes short waves lose more, and air's is much steeper than haze's.
const Constant<double> kHazeExponent{0x8201E880, -1.3}, kAirExponent{0x8201E890, -4.08};
const Constant<float> kHazeDepth{0x8201E888, -0.046307057f}, kAirDepth{0x8201E898, -0.008735f};
const Constant<double> kZenith{0x8201E8B8, 1.5707963267948966};
const Constant<float> kPathFactor{0x82013CC8, 0.15f}, kPathAngle{0x8201E8B0, 93.885f};
const Constant<double> kPathExponent{0x8201E8A8, -1.253};

// What air and haze scatter on each metre: in all, and by the angle to the sun.
const ColorValues kAirTotal{{0x8201E8F4, 6.953e-06f}, {0x8201E8D4, 1.176e-05f}, {0x8201E8D0, 2.438e-05f}};
const ColorValues kHazeTotal{{0x8201E8F8, 5.741e-05f}, {0x8201E8E0, 7.4e-05f}, {0x8201E8DC, 0.0001051f}};
const ColorValues kAirAngular{{0x8201E8E4, 4.15e-07f}, {0x8201E8D8, 7.017e-07f}, {0x8201E8CC, 1.455e-06f}};
const ColorValues kHazeAngular{{0x8201E8EC, 1.334e-05f}, {0x8201E8F0, 1.734e-05f}, {0x8201E8E8, 2.498e-05f}};
const Constant<float> kAngularFactor{0x82536F74, 1};
const Constant<float> kLeastScattering{0x82018960, 1e-10f};
const ColorValues kGroundReflectance{{0x8201E8C8, 0.138f}, {0x8201E8C4, 0.113f}, {0x8201E8C0, 0.08f}};
const Constant<float> kSkyFactor{0x82536F70, 1};

/// Vertex constants 49 to 63, after one that isn't used.
using SceneConstants = std::array<Vec4, 16>;
const Static<SceneConstants[5]> sceneConstants{0x82536A70};
constexpr uint32_t kFirstSceneConstant = 48;

void SetVertexConstant(uint32_t index, const Vec4& value) { GfxSetProgramParam4f(kGfxVertexProgram, index, value); }
void SetFragmentConstant(uint32_t index, const Vec4& value) { GfxSetProgramParam4f(kGfxFragmentProgram, index, value); }

// The level is the luminance limited to 0 to 1: pure green at a scale of 0.5 gives 0.587 * 0.5 =
// 0.2935. Targets are passed as their distance from it, with the level itself in the last
// component.
void RenderSetToneConstants(const SceneTone& tone) {
  const float luminance = float(ColorLuminance(RenderGetGlobalColor()) * tone.luminanceScale);
  const float level = luminance > 0 ? std::min(luminance, 1.f) : 0;
  const auto relative = [&](int target) { return tone.targets[target] - level; };
  SetFragmentConstant(4, {relative(0), relative(2), relative(1), level});
  SetFragmentConstant(5, {relative(3), relative(2), 0, level});
  SetFragmentConstant(6, {relative(4), relative(2), relative(1), level});
}

void ApplyFog(const Environment& environment) {
  // Programs get white with alpha 0 in place of a fog color. Start, end, density and mode stay as
  // an earlier environment set them.
  if (!environment.hasFog) {
    SetFragmentConstant(9, {1, 1, 1, 0});
    GfxDisable(kGfxFog);
    return;
  }
  SetFragmentConstant(9, environment.fogColor);
  GfxFogf(kGfxFogStart, environment.fogStart);
  GfxFogf(kGfxFogEnd, environment.fogEnd);
  GfxFogf(kGfxFogDensity, environment.fogDensity);
  GfxFogi(kGfxFogMode, environment.fogMode);
  GfxEnable(kGfxFog);
}

/// The color of a sun at this angle from the zenith.
Vec4 RenderSunColor(float angle) {
  const float height = float(std::cos(angle));
  // The way through the air, as a multiple of that under a sun overhead: about 1 at the zenith and
  // 36.5 at the horizon. There the cosine is 0, and the second term keeps the division finite.
  const double path = 1 / (height + kPathFactor * std::pow(kPathAngle - angle * kDegreesPerRadian, +kPathExponent));
  const auto channel = [path](float wavelength) {
    const auto passing = [&](double exponent, float depth) {
      return std::exp(std::pow(wavelength, exponent) * path * depth);
    };
    // Red from overhead keeps about 0.951 past air and 0.922 past haze, 0.877 together.
    return float(passing(kAirExponent, kAirDepth) * passing(kHazeExponent, kHazeDepth));
  };
  return {channel(kWavelengths.red), channel(kWavelengths.green), channel(kWavelengths.blue), 1};
}

void RenderSetSkyConstants(const SkyParams& sky) {
  const double air = sky.rayleigh, haze = sky.mie, asymmetry = sky.asymmetry;
  const auto mix = [](auto&& channel) {
    return Vec4{float(channel(&ColorValues::red)), float(channel(&ColorValues::green)),
                float(channel(&ColorValues::blue)), 0};
  };
  const auto total = [&](auto color) { return kAirTotal.*color * air + kHazeTotal.*color * haze; };
  // 1 / ln 2 turns a power of e into one of 2: e^x = 2^(1.4427 * x).
  SetVertexConstant(18, {1, float(1 / std::log(2.0)), 0.5f, 0});
  SetVertexConstant(19, mix(total));
  SetVertexConstant(20, mix([&](auto color) { return kAngularFactor * haze * (kHazeAngular.*color); }));
  SetVertexConstant(21, mix([&](auto color) { return kAngularFactor * air * (kAirAngular.*color); }));
  // The reciprocal of constant 19. With neither air nor haze it is 0, so that no infinity reaches
  // the programs.
  SetVertexConstant(22, mix([&](auto color) {
                      const float scattering = float(total(color));
                      return std::abs(scattering) < kLeastScattering ? 0 : 1 / scattering;
                    }));
  SetVertexConstant(14, {float(1 - asymmetry * asymmetry), float(1 + asymmetry), float(2 * asymmetry), 0});
  SetVertexConstant(15, mix([](auto color) { return kGroundReflectance.*color; }));
  SetVertexConstant(16, {kSkyFactor, sky.distance * float(sky.distanceFactor), 0, 0});
}

void ApplySun() {
  Vec3 angles{};
  VecToAngles(LightGetParams(0).direction, &angles);
  // The x angle is the height above the horizon, 90 degrees for a direction straight up, so the
  // difference is the angle from the zenith.
  const Vec4 color = RenderSunColor(float(kZenith - angles.x));
  SetVertexConstant(17, color);
  SetFragmentConstant(10, color);
}

void SetSceneConstants(int row) {
  // A row outside the table, negative ones included, means row 0. The loop starts at 1, so
  // constant 48 is left alone.
  const bool exists = row >= 0 && row < int(sceneConstants.size());
  const SceneConstants& constants = sceneConstants[exists ? row : 0];
  for (uint32_t i = 1; i < constants.size(); ++i) SetVertexConstant(kFirstSceneConstant + i, constants[i]);
}

}  // namespace

void RenderApplyFog() {
  const Environment& environment = Task55StateGetBlock();
  GfxSetGlobalColor(RenderGetGlobalColor());
  RenderSetToneConstants(environment.tone);
  ApplyFog(environment);
  RenderSetSkyConstants(environment.sky);
  ApplySun();
  const auto& [first, second, third] = environment.colorParams;
  // The second parameter goes in reversed: 0.25 becomes 0.75.
  SetFragmentConstant(7, {first, 1 - second, third, 1});
  SetFragmentConstant(11, {environment.hasScenePass ? 1.f : 0, 0, 0, 0});
  SetSceneConstants(environment.constantsRow);
}

}  // namespace title
