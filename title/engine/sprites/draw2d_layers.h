// The layers in which the elements of a frame wait until they are drawn.
#pragma once

#include "title/engine/sprites/draw2d.h"

namespace title {

enum class Draw2DKind {
  Picture,
  Rectangle,  ///< without a picture: `scale` is its size, its left edge is centered at `position`
  Frame,      ///< the outline of `source`, `scale.x` thick
};

/// Adds a copy of the element, with its chain, unless there is no room. Number 0 is drawn first.
void Draw2DQueue(int layer, const Draw2DAttr& attr, Draw2DKind kind);
void Draw2DLayersReset();

enum class Draw2DStage {
  BehindScene,  ///< elements of layer 0
  OverScene,    ///< all others
};
void Draw2DDrawLayers(Draw2DStage stage);

}  // namespace title
