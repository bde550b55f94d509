/*
 * Turns image numbers into what a quad needs: a shared stream header, found by its flags and
 * textures, and the corners of the images in these textures. QuadPictureMake joins both steps, and
 * QuadSetTexCoords copies the corners into vertices once these are reserved.
 */
#include "title/engine/effects/draw_keys.h"

#include <algorithm>

#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/sprites/image_bank.h"

namespace title {
namespace {

// Callers keep pointers to its elements, so these must stay where they are while it grows, and
// none may be removed.
List<GeomStreamHeader> keys;

Ptr<const TextureRecord> TextureOf(int32_t image) { return image < 0 ? nullptr : ImageGetTexture(image); }

void SetCorners(Vec2 (&corners)[4], int32_t image) {
  const ImageEntry* const entry = image == kNoImage ? nullptr : ImageGetEntry(image);
  if (!entry) return;
  const auto& [left, top, right, bottom] = entry->coordinates;
  // Heights are turned over, so a top of 0.25 becomes 0.75. The corners run around the quad, not
  // in rows.
  corners[0] = {left, 1 - top};
  corners[1] = {right, 1 - top};
  corners[2] = {right, 1 - bottom};
  corners[3] = {left, 1 - bottom};
}

}  // namespace

const GeomStreamHeader* DrawKeyIntern(uint32_t flags, int32_t firstImage, int32_t secondImage) {
  if (!TaskFindById(TaskId::Objects)) return nullptr;
  const GeomStreamHeader wanted{flags, {TextureOf(firstImage), TextureOf(secondImage)}};
  const auto key = std::ranges::find_if(keys, [&](const GeomStreamHeader& one) {
    return one.flags == +wanted.flags && std::ranges::equal(one.textures, wanted.textures);
  });
  return key != keys.end() ? &*key : &keys.emplace_back(wanted);
}

void QuadTexCoordsFromImages(QuadTexCoords& coordinates, int32_t firstImage, int32_t secondImage) {
  SetCorners(coordinates.first, firstImage);
  SetCorners(coordinates.second, secondImage);
}

void QuadSetTexCoords(const StreamRecord& vertices, const QuadTexCoords& coordinates) {
  std::ranges::copy(coordinates.first, vertices.textureCoordinates[0]);
  std::ranges::copy(coordinates.second, vertices.textureCoordinates[1]);
}

QuadPicture QuadPictureMake(uint32_t flags, int32_t firstImage, int32_t secondImage) {
  QuadPicture picture{DrawKeyIntern(flags, firstImage, secondImage), {}};
  QuadTexCoordsFromImages(picture.coordinates, firstImage, secondImage);
  return picture;
}

}  // namespace title
