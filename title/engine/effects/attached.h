// Models that an object carries along for a short time: they grow, turn and fade.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/world/display_object.h"

namespace title {

/// What is left out stays as it was, or starts with the defaults of the kind.
struct AttachParams {
  std::optional<Vec3> position;  ///< at the start only
  std::optional<Matrix> matrix;
  std::optional<Vec3> scale;
  std::optional<float> lifetime;  ///< frames
};

/// Kinds are 0 and 1, object lists 0 to 11. The handle is null for others, while the game is paused, or when there are
/// 32; it becomes null when the model ends.
void AttachCreateInto(int32_t kind, int32_t objectList, const AttachParams& params, Ptr<DisplayObject>& handle);
void AttachRelease(DisplayObject* attached);

void AttachApplyParams(DisplayObject* attached, const AttachParams& params);
/// Moves it by so much in each frame.
void AttachSetMotion(DisplayObject* attached, const Vec3& motion);
/// Whether it drifts with the scenery, too.
void AttachSetDrift(DisplayObject* attached, bool drifts);

// For the objects of the scene.

void AttachSlotsAlloc();
void AttachSlotsFree();

}  // namespace title
