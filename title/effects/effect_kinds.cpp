// What each kind of effect looks like.
#include <array>

#include "title/effects/effect_pictures.h"
#include "title/effects/effect_records.h"

namespace title {
namespace {

// Fills one table with the parameters of all kinds and hands out references into it. A kind looks
// like kPuff unless kRows has a row for it or it is one of the lights, which are made from kind
// 10. The table is built at the first call of EffectGetKind and doesn't change afterwards.
constexpr ParticleColours Always(const Vec3& colour) { return {{colour, colour, colour}, {1, 2}}; }

// By these rates the size goes from 2 to 4, 5 and 5.6 at the three ends, and alpha from 160 to
// 160, 100 and 20.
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

std::array<EffectKindParams, kEffectKinds> MakeKinds() {
  std::array<EffectKindParams, kEffectKinds> kinds;
  kinds.fill(kPuff);
  for (const auto& [kind, params] : kRows) kinds[kind] = params;
  // Needs the rows in place, or the copy of kind 10 would be a copy of kPuff.
  for (int kind = 18; kind <= 26; ++kind) {  // the lights of aircraft
    kinds[kind] = kinds[10];
    kinds[kind].growth.size = 0.4f;
    // The lights keep their size but still fade, as their alphaRates stay those of kind 10.
    for (float& rate : kinds[kind].growth.sizeRates) rate = 0;
  }
  return kinds;
}

}  // namespace

const EffectKindParams& EffectGetKind(int32_t kind) {
  static const std::array<EffectKindParams, kEffectKinds> kinds = MakeKinds();
  // The kind has to lie between 0 and kEffectKinds - 1. The reference stays valid until the
  // program's static objects are destroyed.
  return kinds[kind];
}

}  // namespace title
