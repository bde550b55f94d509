#include <deque>

#include "bench/ratio.h"
#include "runtime/graphics/device.h"
#include "title/pipeline/render_queue.h"
#include "title/pipeline/square_model.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"

namespace {

using namespace title;

constexpr int kModels = 64;

/// Models with command lists, before the camera.
class Scene {
 public:
  Scene() {
    graphics::UseNoRasterizer();
    InitVideoDevice();
    graphics::UseNoRasterizer(false);
    GfxInitBuiltinPrograms();
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
    ViewSetLookAt({0, 0, 0}, {0, 0, -1}, 0);
    ViewUpdateCurrent();
    u32 framebuffer;
    GfxGenFramebuffers(1, &framebuffer);
    GfxBindFramebuffer(framebuffer);
    for (int id = 0; id < kModels; ++id) models_.emplace_back(id, Vec4{1, 1, 1, 1}).Prepare(framebuffer);
  }

  void Draw(int count) {
    RenderQueueReset();
    RenderQueueBeginBatch();
    for (int i = 0; i < count; ++i) {
      GfxLoadTransposeMatrix({{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, -10 - float(i * 37 % 100)}, {0, 0, 0, 1}}});
      RenderDrawModelById(i % kModels);
    }
    RenderQueueMergeBatchLists();
    ViewApply(kMainView);
    RenderDrawQueuedScene(kSceneMain);
  }

 private:
  std::deque<SquareModel> models_;
};

void DrawScene(int count) {
  static Scene scene;
  scene.Draw(count);
}

const bench::Ratio kFullQueue{"4,352 queued draws, to a quarter of a frame", 1, [] { DrawScene(4352); },
                              bench::PartOfAFrame(0.25)};
const bench::Ratio kGrowth{"4,000 queued draws, to eight times 500", 1.3, [] { DrawScene(4000); },
                           [] {
                             for (int i = 0; i < 8; ++i) DrawScene(500);
                           }};

}  // namespace
