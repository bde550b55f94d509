// The events of the stages: whom the player meets in them, and what they show.
#pragma once

#include <vector>

#include "sample/stages/encounters.h"
#include "sample/writers/sprite_writer.h"

namespace sample {

/// PlacementFlag bits: what is only there for players who have collected so many icons.
constexpr uint32_t WithIcons(int least, int most = 6) {
  uint32_t variants = 0;
  for (int icons = least; icons <= most; ++icons) variants |= 0x01000000u << icons;
  return variants;
}

/// A stage that goes well brings an icon: what players meet who have hardly any yet, and all others.
constexpr uint32_t kWithFewIcons = WithIcons(0, 1), kWithMoreIcons = WithIcons(2);

/// Leaves them out for all others.
std::vector<Wave> For(uint32_t variants, std::vector<Wave> waves);

/// Somebody passes by once, with the third wave, and is announced before the second one: a racer for players with two
/// icons, a transport for those with more.
std::vector<Wave> WithGuests(std::vector<Wave> waves);

constexpr uint32_t kForAll = WithIcons(0);  ///< PlacementFlag bits

/// In place of some of the waves: transports that had better live, each with a hunter behind it.
std::vector<Wave> WithTransports(std::vector<Wave> waves, uint32_t variants = kWithFewIcons);

/// For the layout of events.
std::vector<Animation> MakeEventBanners();

}  // namespace sample
