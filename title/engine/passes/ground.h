// Flat shapes on the ground, around the origin.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

struct GroundGrid {
  f32 width, depth;
  s32 columns, rows;  ///< odd numbers count as the even one below
};
/// The lines between the cells and around them, without the two through the origin.
void DrawGroundGrid(const GroundGrid& grid);

struct GroundQuad {
  s32 width, depth;
};
void DrawGroundQuad(const GroundQuad& quad);

}  // namespace title
