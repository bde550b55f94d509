// The points of an entry that the player can aim at.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/math/shapes.h"

namespace title {

struct StageWorldEntry;

/// In the world. Nothing for a number that has no point.
std::optional<Sphere> EntryGetMarkerPoint(const StageWorldEntry& entry, int32_t number);
/// The first of them.
Vector<Sphere> EntryGetMarkerPoints(const StageWorldEntry& entry, size_t limit);

/// Whether nothing lies between it and the player.
bool EntryIsInSight(const StageWorldEntry& entry);

}  // namespace title
