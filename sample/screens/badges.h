// Badges of metal with emblems, for what a player has achieved.
#pragma once

#include "sample/painting.h"

namespace sample {

/// First those of the awards, by the option that an award unlocks.
enum class Emblem {
  Hourglass,
  Flag,
  Star,
  Missile,
  Crown,
  Sight,
  Arrowheads,
  Clock,
  Tick,
  Explosion,
  Diamond,
  Fork,
  Chain,
  Call,
  Shield,
  Roll,
};
enum class Metal { Bronze, Silver, Gold };
constexpr int kMetalCount = 3;
enum class BadgeShape { Round, Square };

constexpr int kBadgeSize = 60;
Painting PaintBadge(Emblem emblem, Metal metal, BadgeShape shape = BadgeShape::Round);
/// Of what nobody has achieved yet.
Painting PaintLockedBadge(BadgeShape shape = BadgeShape::Round);
/// A spark that marks what is new.
Painting PaintNewMark(int size);

}  // namespace sample
