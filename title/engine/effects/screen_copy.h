// Models that bend the picture behind them, such as the waves of explosions.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

enum ScreenCopyFlag : uint32_t {
  kScreenCopyClockwise = 0x80000000,  ///< triangles that run clockwise face the viewer
};

struct ScreenCopyDrawRecord {
  u32 model;
  f32 alpha;
  f32 strength;
  u32 flags;  ///< ScreenCopyFlag bits
};
static_assert(sizeof(ScreenCopyDrawRecord) == 16);

/// Once for each renderer.
void ScreenCopyProgramsCreate();
void ScreenCopyDraw(const ScreenCopyDrawRecord& record);

}  // namespace title
