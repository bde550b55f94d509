// Models before the camera, drawn without the rasteriser.
#pragma once

#include <deque>

#include "runtime/graphics/device.h"
#include "title/pipeline/render_queue.h"
#include "title/pipeline/square_model.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"

namespace bench {

class Scene {
 public:
  /// Models with command lists, numbered from 0 on.
  explicit Scene(int models) {
    graphics::UseNoRasterizer();
    title::InitVideoDevice();
    graphics::UseNoRasterizer(false);
    title::GfxInitBuiltinPrograms();
    title::TaskSystemInit(nullptr, nullptr);
    title::ViewTaskCreate();
    title::ViewSetLookAt({0, 0, 0}, {0, 0, -1}, 0);
    title::ViewUpdateCurrent();
    title::u32 framebuffer;
    title::GfxGenFramebuffers(1, &framebuffer);
    title::GfxBindFramebuffer(framebuffer);
    for (int id = 0; id < models; ++id) models_.emplace_back(id, title::Vec4{1, 1, 1, 1}).Prepare(framebuffer);
  }

  /// What `queue` asks for.
  template <class Queue>
  void Draw(Queue&& queue) {
    title::RenderQueueReset();
    title::RenderQueueBeginBatch();
    queue();
    title::RenderQueueMergeBatchLists();
    title::ViewApply(title::kMainView);
    title::RenderDrawQueuedScene(title::kSceneMain);
  }

 private:
  std::deque<title::SquareModel> models_;
};

}  // namespace bench
