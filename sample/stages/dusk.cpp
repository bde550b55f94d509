/*
 * Paints the title's sea at dusk point by point, and a separate strip of mist. Over the horizon
 * the clouds are laid on the clear sky. Under it the water asks SkyLight for the place that a wave
 * mirrors, so sea and sky share their colors and sun, but the clouds aren't mirrored. PaintDusk
 * turns points of the screen into the measure of SkyLight, while Sea does so for itself.
 */
#include "sample/stages/dusk.h"

namespace sample {
namespace {

constexpr float kHorizon = 462;
// Only kSunX is a place on the screen; the other two are in heights of the screen. The sun's lower
// edge is at 0.022 - 0.052 = -0.03, so it is already setting.
constexpr float kSunX = 838, kSunHeight = 0.022f, kSunRadius = 0.052f;

// By their height over the horizon.
constexpr Shade kNearSun[] = {{0, {1.25f, 0.40f, 0.08f}},        {0.07f, {0.78f, 0.20f, 0.075f}},
                              {0.19f, {0.30f, 0.075f, 0.09f}},   {0.36f, {0.075f, 0.032f, 0.095f}},
                              {0.64f, {0.011f, 0.015f, 0.058f}}, {2, {0.004f, 0.006f, 0.025f}}};
// Ends with the same shade as kNearSun, so that high up it doesn't matter where the sun is.
constexpr Shade kFarFromSun[] = {{0, {0.36f, 0.085f, 0.07f}},       {0.07f, {0.22f, 0.055f, 0.075f}},
                                 {0.19f, {0.095f, 0.034f, 0.085f}}, {0.36f, {0.028f, 0.019f, 0.075f}},
                                 {0.64f, {0.005f, 0.009f, 0.036f}}, {2, {0.004f, 0.006f, 0.025f}}};

struct Cloud {
  Light light;
  float cover;
};

/// Long banks of cloud on a plane high above, so that they get flatter towards the horizon.
Cloud CloudAt(float right, float up) {
  // About 11 at the horizon and 1.7 at half a screen above it. The 0.09 keeps it finite.
  const float distance = 1 / (up + 0.09f);
  const auto thickness = [&](float dx, float dy) {
    const float x = right * distance * 0.75f + dx, y = distance * 1.3f + dy;
    const float warp = Clouds(x * 0.8f, y * 0.8f, 3);
    return Clouds(x * 0.9f + warp * 1.1f + 4, y * 1.9f + warp * 0.8f, 6);
  };
  const float here = thickness(0, 0);
  const float cover = Ramp(0.5f, 0.72f, here) * Ramp(0.0f, 0.05f, up);
  // Without cover the light wouldn't be seen, and the second thickness needn't be computed.
  if (cover == 0) return {{}, 0};
  // The sun lights them from below: what has less cloud between itself and the sun is brighter.
  const float towardsSun = thickness(-0.10f * right, 0.16f);
  // Equal thickness gives 0.48, and 0.1 less towards the sun gives 0.84. The thickest parts are
  // darkened again.
  const float lit = std::clamp(0.48f + (here - towardsSun) * 3.6f, 0.f, 1.f) * (1 - 0.55f * Ramp(0.62f, 0.86f, here));
  const float nearSun = std::exp(-(right * right * 1.6f + up * up * 4));
  const Light shadow = Mix(Light{0.018f, 0.011f, 0.04f}, Light{0.13f, 0.03f, 0.05f}, nearSun);
  const Light bright = Mix(Light{0.17f, 0.045f, 0.085f}, Light{1.55f, 0.40f, 0.11f}, nearSun);
  return {Mix(shadow, bright, lit * lit), cover * 0.9f};
}

Light SkyWithClouds(float right, float up) {
  const Cloud cloud = CloudAt(right, up);
  return Mix(SkyLight(right, up), cloud.light, cloud.cover);
}

/// The water turns the sky over, and its waves scatter it.
Light Sea(float x, float y) {
  const float down = (y - kHorizon) / (kScreenHeight - kHorizon);
  const float distance = 1 / (down + 0.012f);
  const float across = (x - kSunX) / kScreenHeight;
  const float waveX = across * distance * 5, waveY = distance * 9;
  const float swell = Clouds(waveX * 0.8f, waveY * 1.6f, 4) - 0.5f;
  const float ripple = Clouds(waveX * 4.4f + 9, waveY * 6.5f, 4) - 0.5f;
  const float slope = swell * 0.55f + ripple * 0.75f;
  const float side = (Clouds(waveX * 2.3f + 31, waveY * 3.1f, 3) - 0.5f) * 0.16f;
  // A wave can lean so far that the mirrored place would be under the horizon; abs turns it up
  // into the sky again.
  const float up = std::abs(down * 0.36f + slope * (0.10f + 0.34f * down));
  // Water seen at a flat angle mirrors more: 0.84 at the horizon, 0.22 at the lower edge.
  const float mirrored = 0.22f + 0.62f * std::pow(1 - down, 2.5f);
  const Light depth = {0.002f, 0.005f, 0.016f};
  // Where a wave stands right, it shows the sun itself.
  const float path = std::exp(-std::pow(across / (0.035f + 0.10f * down), 2.f));
  const float sparkle = path * Ramp(0.07f, 0.2f, ripple + 0.5f * swell - 0.09f * down) * (1.1f - 0.8f * down);
  return depth + SkyLight(across + side, up) * mirrored + Light{3.4f, 1.25f, 0.28f} * sparkle;
}

}  // namespace

Light SkyLight(float right, float up) {
  const float fromSun = std::hypot(right, up - kSunHeight);
  // The limits are given from the outside in, which makes it full within the sun, with a soft edge
  // 0.003 wide.
  const float disc = Ramp(kSunRadius + 0.0015f, kSunRadius - 0.0015f, fromSun);
  const float glow = std::exp(-fromSun * 11) * 1.6f + std::exp(-fromSun * 3.4f) * 0.16f;
  const float height = (up - kSunHeight) / kSunRadius;  // it is redder near the water
  const Light sky = Mix(Gradient(kFarFromSun, up), Gradient(kNearSun, up), std::exp(-right * right * 2.2f));
  return sky + Light{1.1f, 0.36f, 0.09f} * glow +
         Mix(Light{5.5f, 1.7f, 0.25f}, Light{8, 4.6f, 1.5f}, Ramp(-1, 1, height)) * disc;
}

Painting PaintDusk() {
  return {kScreenWidth, kScreenHeight, [](float x, float y) -> Painting::Pixel {
            if (y >= kHorizon) return {Sea(x, y)};
            return {SkyWithClouds((x - kSunX) / kScreenHeight, (kHorizon - y) / kScreenHeight)};
          }};
}

Painting PaintMist() {
  constexpr int kHeight = 240, kPeriod = 5;
  return {kScreenWidth, kHeight, [](float x, float y) -> Painting::Pixel {
            const float across = x / kScreenWidth * kPeriod, down = y / 42;
            // Across goes from 0 to kPeriod over the screen, where the clouds repeat, so the left
            // and right edges fit. The warp may only shift the place downwards for this to stay
            // so.
            const float warp = Clouds(across, down, 3, kPeriod) * 1.6f;
            const float thickness = Clouds(across, down * 1.7f + warp, 6, kPeriod);
            // Fades over 70 lines at the top and bottom, so that the strip shows no edge.
            const float fade = Ramp(0, 70, y) * Ramp(kHeight, kHeight - 70, y);
            return {Mix(Light{0.32f, 0.075f, 0.10f}, Light{1.0f, 0.30f, 0.16f}, Ramp(0.55f, 0.75f, thickness)),
                    Ramp(0.5f, 0.78f, thickness) * fade * 0.6f};
          }};
}

}  // namespace sample
