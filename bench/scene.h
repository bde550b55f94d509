// Models and effects before the camera.
#pragma once

#include <optional>
#include <vector>

#include "bench/renderer.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/models/square_bank_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/gfx.h"
#include "title/engine/world/view.h"

namespace bench {

// Owns a bank of simple models and draws what a caller queues. The constructor starts the
// renderer, the task system, the view and the passes, so a scene replaces whatever was set up
// before it.
class Scene {
 public:
  /// Models with command lists, numbered from 0 on.
  explicit Scene(int models, bool draws = false) {
    StartRenderer(draws);
    title::TaskSystemInit(nullptr, nullptr);
    title::ViewTaskCreate();
    title::ViewSetLookAt({0, 0, 0}, {0, 0, -1}, 0);
    title::ViewUpdateCurrent();
    title::RenderPassesSetup();
    title::RenderBindTargetRecord(title::RenderPassGet(title::kSceneRecord));
    // One square for each model, so a caller may use the numbers 0 to models - 1.
    models_.emplace(0, std::vector<title::SquareBank::Square>(models, {{1, 1, 1, 1}}));
  }

  /// What `queue` asks for.
  template <class Queue>
  void Draw(Queue&& queue) {
    // The callback has to queue its draws between the start of the batch and the merge; only then
    // are they drawn, in the main view.
    title::RenderQueueReset();
    title::RenderQueueBeginBatch();
    queue();
    title::RenderQueueMergeBatchLists();
    title::ViewApply(title::kMainView);
    title::RenderDrawQueuedScene(title::kSceneMain);
  }

 private:
  // Optional so that it can be filled at the end of the constructor: a plain member would be built
  // before the renderer is started.
  std::optional<title::SquareBank> models_;
};

}  // namespace bench
