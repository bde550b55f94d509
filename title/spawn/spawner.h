// What breaks off, bursts and flies away: objects that live by themselves.
#pragma once

#include <cstdint>

#include "title/models/display_object.h"

namespace title {

/// Null for a kind that doesn't exist, or without room. What `argument` means depends on the kind.
DisplayObject* SpawnCreate(int32_t kind, const Vec3& position, const Vec3& direction, int32_t argument = -1);

}  // namespace title
