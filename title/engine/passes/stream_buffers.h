// The buffers that the geometry streams of this frame are drawn from.
#pragma once

#include <array>

#include "title/engine/core/guest.h"

namespace title {

enum GeomStream { kPositions, kColors, kTextureCoordinates0, kTextureCoordinates1, kNormals, kTangents, kStreamCount };

/// Their ids, by GeomStream. The first call in a frame fills them with all that was written. Null without the streams.
const std::array<u32, kStreamCount>* StreamBuffers();
/// Forgets all that was written. A frame may be drawn again without an update.
void StreamsClear();

}  // namespace title
