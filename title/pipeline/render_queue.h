// What is to be drawn in the scene, until the frame is drawn.
#pragma once

#include "title/guest.h"

namespace title {

/// The layer of all that is queued from now on.
void RenderSetDrawLayer(int32_t layer);

struct CustomDraw {
  Fn<void(void*)> draw;
  Ptr<void> argument;
  u32 isTransparent;
  f32 depth;
};
static_assert(sizeof(CustomDraw) == 16);
/// Calls `draw` when the scene is drawn.
void RenderQueueDrawCustom(const CustomDraw& draw);

}  // namespace title
