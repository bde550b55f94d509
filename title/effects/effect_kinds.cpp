// What each kind of effect looks like.
#include <array>

#include "title/effects/effect_pictures.h"
#include "title/effects/effect_records.h"

namespace title {
namespace {

constexpr ParticleColours Always(const Vec3& colour) { return {{colour, colour, colour}, {1, 2}}; }

const EffectKindParams kPuff{
    .lifetime = 60,
    .growth =
        {.size = 2, .alpha = 160, .ends = {20, 40, 60}, .sizeRates = {0.1f, 0.05f, 0.03f}, .alphaRates = {0, -3, -4}},
    .pictures = {kSmokePicture, 1},
    .style = SmokeParams{.colours = Always({0.8f, 0.8f, 0.8f}), .fadeRate = 4},
};

struct Row {
  int32_t kind;
  EffectKindParams params;
};
const Row kRows[] = {
    {10,
     {
         .lifetime = 12,
         .growth = {.size = 1.6f,
                    .alpha = 200,
                    .ends = {4, 8, 12},
                    .sizeRates = {-0.05f, -0.1f, -0.1f},
                    .alphaRates = {-8, -16, -24}},
         .pictures = {kGlowPicture, 1},
         .drawFlags = kGeomStreamAdds,
         .style = ShapeParams{.colours = {{{1, 0.8f, 0.6f}, {1, 0.45f, 0.2f}, {0.8f, 0.2f, 0.1f}}, {4, 12}}},
     }},
    {28,
     {
         .lifetime = 3,
         .growth = {.size = 1.5f,
                    .alpha = 230,
                    .ends = {1, 2, 3},
                    .sizeRates = {0.3f, -0.4f, -0.5f},
                    .alphaRates = {-20, -60, -80}},
         .pictures = {kGlowPicture, 1},
         .drawFlags = kGeomStreamAdds,
         .hasRandomAngle = true,
         .style =
             ShapeParams{.colours = {{{1, 0.9f, 0.65f}, {1, 0.65f, 0.3f}, {1, 0.4f, 0.15f}}, {1, 3}}, .height = 1.5f},
     }},
    {52, {.lifetime = 20, .style = SpriteParams{}}},
    {63,
     {
         .lifetime = 40,
         .growth = {.size = 0.35f,
                    .alpha = 110,
                    .ends = {10, 25, 40},
                    .sizeRates = {0.01f, 0.02f, 0.02f},
                    .alphaRates = {0, -3, -4}},
         .pictures = {kGlowPicture, 1},
         .style = StripParams{.colours = {{1, 1, 1}, {1, 1, 1}}},
     }},
};

/// The lights of aircraft: a glow towards the camera, and the lamp itself.
EffectKindParams Light(float size, float alpha, const Vec3& colour, bool isInViewSpace) {
  return {.lifetime = 2,
          .growth = {.size = size, .alpha = alpha, .ends = {1, 2, 3}},
          .pictures = {kGlowPicture, 1},
          .drawFlags = kGeomStreamAdds,
          .isInViewSpace = isInViewSpace,
          .style = ShapeParams{.colours = Always(colour), .height = size}};
}
constexpr Vec3 kLightColours[] = {{1, 0.25f, 0.15f}, {0.2f, 1, 0.4f}, {1, 0.95f, 0.85f}};

std::array<EffectKindParams, kEffectKinds> MakeKinds() {
  std::array<EffectKindParams, kEffectKinds> kinds;
  kinds.fill(kPuff);
  for (const auto& [kind, params] : kRows) kinds[kind] = params;
  constexpr int32_t kGlows[] = {18, 20, 19}, kLamps = 21, kLampsInTheDark = 24;
  for (int i = 0; i < 3; ++i) {
    kinds[kGlows[i]] = Light(1.4f, 70, kLightColours[i], true);
    kinds[kLamps + i] = Light(0.4f, 200, kLightColours[i], false);
    kinds[kLampsInTheDark + i] = Light(0.7f, 230, kLightColours[i], false);
  }
  return kinds;
}

}  // namespace

const EffectKindParams& EffectGetKind(int32_t kind) {
  static const std::array<EffectKindParams, kEffectKinds> kinds = MakeKinds();
  return kinds[kind];
}

}  // namespace title
