// What the title's image knows of the aircraft.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kAircraftCount = 3;
struct AircraftEntry {
  static constexpr uint32_t kHasTraits = 0x74726974;

  s32 actorKind;  ///< or a number that only the title knows
  // What tells the aircraft apart, for games that say it here.
  u32 mark;  ///< kHasTraits, or something else
  f32 response, topSpeed, climb, bank;
};
static_assert(sizeof(AircraftEntry) == 24);
extern const Static<AircraftEntry[kAircraftCount]> aircraftTable;

/// No address leads to these.
struct AircraftShieldEntry {
  s32 actorKind, shield;
};

/// What an actor takes for each choice of colours.
constexpr int kVariantCount = 5;
extern const Static<s32[kVariantCount]> variantTable;

}  // namespace title
