// Every scene of the gallery.
#pragma once

#include "gallery/scene.h"

namespace gallery {

extern const Scene kBlending, kDepth, kCulling, kPolygonOffset, kLighting, kFilters, kCompression, kAlphaTest, kCubeMap,
    kLines, kCommandList, kScissor, kRenderToTexture, kQuads;

}  // namespace gallery
