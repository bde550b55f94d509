// What the sample game's meshes are called, for those who place them.
#pragma once

#include <cstdint>

namespace sample {

/// As title::CollideMeshAdd takes them.
enum CollisionMesh : uint32_t {
  kFirstSquareMesh = 0x40,  ///< of MakeSquares
  // In every stage:
  kHornetMesh = 0x1C0,
  kFirstMachineMesh,  ///< of MakeMachineMeshes
};

}  // namespace sample
