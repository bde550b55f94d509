// For tests that queue draws and draw their scene.
#pragma once

#include <numbers>

#include "title/engine/core/task_manager.h"
#include "title/engine/models/square_bank_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/world/view.h"

namespace title {

/// Looks along -z from the origin.
class SceneTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
    ViewSetLookAt({0, 0, 0}, {0, 0, -1}, 0);
    ViewSetFov(std::numbers::pi_v<float> / 2);
    ViewSetClipRange(1, 1000);
    ViewUpdateCurrent();
    RenderPassesSetup();
    RenderBindTargetRecord(RenderPassGet(kSceneRecord));
    GfxClear(kGfxColor | kGfxDepth);
  }
  void TearDown() override {
    RenderBindTargetRecord(nullptr);
    RenderPassesTeardown();
  }

  /// What `queue` asks for is on the picture.
  template <class Queue>
  void DrawFrame(Queue&& queue, int scene = kSceneMain) {
    RenderQueueReset();
    RenderQueueBeginBatch();
    queue();
    RenderQueueMergeBatchLists();
    ViewApply(kMainView);
    RenderDrawQueuedScene(scene);
  }

  /// Models that are asked for now stand there.
  static void PlaceAt(const Vec3& position) {
    GfxMatrixMode(kGfxModelView);
    GfxLoadIdentity();
    GfxTranslate(position);
  }
};

}  // namespace title
