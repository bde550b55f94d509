// The images that effects show, in the bank that is always loaded.
#pragma once

#include "title/engine/effects/effect_records.h"

namespace title {

constexpr int32_t kFirstEffectImage = 0x20400;

constexpr EffectImages kSmokeImage{kFirstEffectImage, 1};
constexpr EffectImages kGlowImage{kFirstEffectImage + 1, 1};
constexpr EffectImages kRingImage{kFirstEffectImage + 2, 1};
constexpr EffectImages kSprayImage{kFirstEffectImage + 3, 1};
constexpr EffectImages kBandImage{kFirstEffectImage + 4, 1};   ///< of ribbons, which run from its top to its bottom
constexpr EffectImages kWavesImage{kFirstEffectImage + 5, 1};  ///< how far they shift what is behind them
/// How the smoke's surface is turned, for its light.
constexpr EffectImages kSmokeReliefImage{kFirstEffectImage + 6, 1};
constexpr EffectImages kCloudImages{kFirstEffectImage + 8, 3};
constexpr EffectImages kCloudReliefImages{kFirstEffectImage + 11, 3};
/// A ball of fire that burns out.
constexpr EffectImages kFireImages{kFirstEffectImage + 16, 16};

}  // namespace title
