// For tests that look at the quads of effects as the camera sees them.
#pragma once

#include <algorithm>
#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/passes/render_queue.h"

namespace title {

struct DrawnQuad {
  float width, alpha;
  Vec3 middle;
};

/// While it lives, all that the tasks draw can be looked at. It needs a device.
class DrawnQuads {
 public:
  DrawnQuads() {
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
  }
  ~DrawnQuads() { GeomStreamBlocksFree(); }
  DrawnQuads(const DrawnQuads&) = delete;

  /// Those of the next frame.
  std::vector<DrawnQuad> Next() const {
    TaskRunFrame();
    RenderQueueReset();
    const StreamRecord start = *GeomStreamReserve(4);
    TaskDrawFrame();
    std::vector<DrawnQuad> quads;
    for (int32_t vertex = 4; vertex < GeomStreamReserve(0)->first - start.first; vertex += 4) {
      const Vec3* const corners = start.positions + vertex;
      quads.push_back({Length(corners[1] - corners[0]), start.colors[vertex].w, (corners[0] + corners[2]) * 0.5f});
    }
    return quads;
  }
};

}  // namespace title
