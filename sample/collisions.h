// What the sample game's meshes are called, for those who place them.
#pragma once

#include <cstdint>

namespace sample {

/// As title::CollideMeshAdd takes them.
enum CollisionMesh : uint32_t {
  kFirstSquareMesh = 0x40,  ///< of MakeSquares
  kHornetMesh = 0x1C0,      ///< is there in every stage
};

}  // namespace sample
