/*
 * Walks a file of meshes through LoadedFile, checks the counts and indices that the hit tests
 * later use unchecked, and then measures a box around each mesh. The walk covers all blocks before
 * Intact is asked, and the boxes come last because they read vertices through the followed
 * pointers. One bad block leaves the caller without shapes, even if the other blocks are good.
 */
#include "title/engine/world/collision_file.h"

#include <algorithm>
#include <limits>

#include "title/engine/files/loaded_file.h"

namespace title {
namespace {

constexpr size_t kMaxBlocks = 13;
constexpr size_t kMaxFaces = 4000;

// No counts are read for these arrays, so their lengths come from the largest index in use:
// corners up to 5 mean six vertices. A negative distance index adds nothing here; FollowBlock
// refuses it for faces that a cell lists.
void FollowFaces(LoadedFile& file, const CollideBlock& block, std::span<const CollideFace> faces) {
  int32_t vertices = 0, normals = 0, distances = 0;
  for (const CollideFace& face : faces) {
    for (const int32_t corner : face.corners) vertices = std::max(vertices, corner + 1);
    normals = std::max(normals, face.normal + 1);
    distances = std::max(distances, face.distance + 1);
  }
  file.Follow(block.vertices, vertices);
  file.Follow(block.normals, normals);
  file.Follow(block.distances, distances);
}

/// How many cells it has.
int64_t FollowGrid(LoadedFile& file, const CollideBlock& block) {
  const CollideGrid* const grid = file.Follow(block.grid);
  if (!grid) return 1;
  file.Require(grid->cellsPerUnit > 0);
  int64_t cells = 1;
  for (int axis = 0; axis < 3; ++axis) {
    const int32_t count = ToInt(grid->counts[axis]);
    // The limit keeps the product of three counts well within 64 bits. The -1 makes the check in
    // FollowBlock fail.
    if (count < 1 || count > std::numeric_limits<int16_t>::max()) return -1;
    cells *= count;
  }
  return cells;
}

void FollowBlock(LoadedFile& file, const CollideBlock& block) {
  const CollideInfo* const info = file.Follow(block.info);
  const std::span<const CollideFace> faces = file.Follow(block.faces, info ? +info->faceCount : 0);
  file.Require(info && faces.size() <= kMaxFaces);
  FollowFaces(file, block, faces);
  const int64_t cellCount = FollowGrid(file, block);
  file.Require(cellCount > 0);
  for (const Ptr<s16>& cell : file.Follow(block.cells, cellCount)) {
    file.Require(cell);
    if (file.HasFollowed(cell)) continue;  // empty cells may share a list
    for (const int32_t face : file.FollowList(cell, ListEnd::MinusOne)) {
      // The range comes first, because the number then indexes the faces.
      file.Require(face >= 0 && face < std::ssize(faces) && faces[face].distance >= 0);
    }
  }
}

CollideShape MakeShape(const CollideBlock& block) {
  // The box starts inside out, so the first corner sets both ends. A mesh without faces keeps it
  // that way.
  constexpr float kFar = std::numeric_limits<float>::max();
  CollideShape shape{&block, {kFar, kFar, kFar}, {-kFar, -kFar, -kFar}};
  for (const CollideFace& face : std::span(block.faces.get(), block.info->faceCount)) {
    for (const uint16_t corner : face.corners) {
      for (int axis = 0; axis < 3; ++axis) {
        const float place = block.vertices[corner][axis];
        shape.low[axis] = std::min(+shape.low[axis], place);
        shape.high[axis] = std::max(+shape.high[axis], place);
      }
    }
  }
  return shape;
}

}  // namespace

std::optional<Vector<CollideShape>> CollideFileConvert(LoadedFile& file) {
  const std::vector<CollideBlock*> blocks = file.FollowEach(file.Start<Ptr<CollideBlock>>(), ListEnd::Zero);
  file.Require(blocks.size() <= kMaxBlocks);
  for (const CollideBlock* const block : blocks) FollowBlock(file, *block);
  if (!file.Intact()) return {};
  Vector<CollideShape> shapes;
  for (const CollideBlock* const block : blocks) shapes.push_back(MakeShape(*block));
  return shapes;
}

}  // namespace title
