// What is drawn on quads in the geometry streams: one picture, or two where the second one shows how much the picture
// behind is bent.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"
#include "title/engine/passes/geometry_streams.h"

namespace title {

constexpr int32_t kNoImage = -1;

/// Who asks again for the same flags and textures gets the same header, so that what looks alike is drawn together. It
/// holds as long as the program runs. Null without a scene.
const GeomStreamHeader* DrawKeyIntern(uint32_t flags, int32_t firstImage = kNoImage, int32_t secondImage = kNoImage);

/// The places of two pictures in their textures, corner by corner.
struct QuadTexCoords {
  Vec2 first[4], second[4];
};
static_assert(sizeof(QuadTexCoords) == 64);

/// Leaves the coordinates of a picture that doesn't exist as they are.
void QuadTexCoordsFromImages(QuadTexCoords& coordinates, int32_t firstImage, int32_t secondImage);
void QuadSetTexCoords(const StreamRecord& vertices, const QuadTexCoords& coordinates);

/// All that a quad needs to show a picture.
struct QuadPicture {
  const GeomStreamHeader* header;
  QuadTexCoords coordinates;
};
QuadPicture QuadPictureMake(uint32_t flags, int32_t firstImage, int32_t secondImage);

}  // namespace title
