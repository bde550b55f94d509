// Chains of points that hang from stage objects. A chain is an object of the scene, which its owner keeps.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/world/display_object.h"

namespace title {

void PointChainPoolAlloc();
void PointChainPoolFree();
/// Ends all chains, and makes their kinds ready to be drawn. For the objects of the scene.
void PointChainKindsInit();

/// What is left out stays as it was, or starts at the origin and at full strength.
struct PointChainParams {
  std::optional<Vec3> position;  ///< of its first point; the others move along
  std::optional<float> level;    ///< how strongly it shows
};

/// Kinds are 0 to 7, object lists 0 to 11. Null for others, while the game is paused, or when there are 800.
DisplayObject* PointChainCreate(int32_t kind, int32_t objectList, const PointChainParams& params);
/// Forgets the handle too.
void PointChainDestroy(Ptr<DisplayObject>& chain);

// Null: nothing.

void PointChainMove(DisplayObject* chain, const PointChainParams& params);
/// Its points lie in the space of the matrix.
void PointChainSetMatrix(DisplayObject* chain, const Matrix& matrix);
/// Whether it is updated and drawn.
void PointChainSetEnabled(DisplayObject* chain, bool on);
/// Leaves no more than so many points.
void PointChainClampCount(DisplayObject* chain, int32_t count);

}  // namespace title
