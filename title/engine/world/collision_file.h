// Files of meshes that can be hit: their faces, and a grid that says which faces are where.
#pragma once

#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/math/vector.h"

namespace title {

class LoadedFile;

enum CollideFaceFlag : uint16_t {
  kFaceIsSolid = 0x1,
};
/// What a face is made of: other bits of its flags.
enum Surface : uint16_t {
  kSurfaceEarth = 0x8,
  kSurfaceMetal = 0x10,
  kSurfaceWater = 0x20,
  kSurfaceHull = 0x40,
  kSurfaceRock = 0x80,
  kSurfaceIce = 0x100,
};

/// Its corners run counter-clockwise, seen from where its normal points to. A triangle ends with its first corner.
struct CollideFace {
  u16 flags;  ///< CollideFaceFlag and Surface bits
  u16 unused;
  u16 normal;
  s16 distance;
  u16 corners[4];
};

/// Cubic cells: one along x after the other, then along z, then along y.
struct CollideGrid {
  Vec3 low;  ///< where the first cell begins
  f32 cellsPerUnit;
  Vec3 counts;  ///< whole numbers
};

struct CollideInfo {
  u32 unused0;
  s32 faceCount;
  u32 unused8[2];
};

struct CollideBlock {
  Ptr<Vec3> vertices, normals;
  Ptr<f32> distances;  ///< of the faces' planes from the origin, along their normals
  Ptr<CollideFace> faces;
  Ptr<CollideGrid> grid;  ///< null: there is one cell
  Ptr<Ptr<s16>> cells;    ///< for each cell its faces; -1 ends them
  Ptr<CollideInfo> info;
  u32 unused28;
};
static_assert(sizeof(CollideFace) == 16 && sizeof(CollideGrid) == 28 && sizeof(CollideInfo) == 16 &&
              sizeof(CollideBlock) == 32);

/// A mesh of a file, and the corners of a box around it.
struct CollideShape {
  Ptr<const CollideBlock> block;
  Vec3 low, high;
};

/// The file's meshes, as long as it stays loaded. Nothing when it is damaged.
std::optional<Vector<CollideShape>> CollideFileConvert(LoadedFile& file);

}  // namespace title
