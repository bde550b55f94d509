// Draws the picture of a 2D element: a quad with up to four textures.
#pragma once

#include "title/engine/sprites/draw2d.h"

namespace title {

/// Draws at once to what is drawn to now, wherever the record wants to be drawn.
void RenderPassDrawQuad(const Draw2DAttr& attr);
/// Draws kSceneRecord over everything.
void RenderPassDrawScreenCopy();

}  // namespace title
