// What the title's data tell of the aircraft.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kAircraftCount = 3;
struct AircraftEntry {
  s32 actorKind;
  u32 unused4[5];
};
static_assert(sizeof(AircraftEntry) == 24);
extern const Static<AircraftEntry[kAircraftCount]> aircraftTable;

/// What an actor takes for each choice of colors.
constexpr int kVariantCount = 5;
extern const Static<s32[kVariantCount]> variantTable;

}  // namespace title
