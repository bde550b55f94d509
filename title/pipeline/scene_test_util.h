// For tests that queue draws and draw their scene.
#pragma once

#include <numbers>

#include "title/pipeline/render_queue.h"
#include "title/pipeline/square_model.h"
#include "title/render/render_test_util.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"

namespace title {

/// Looks along -z from the origin, and draws to a picture with depth.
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

    GfxGenFramebuffers(1, &framebuffer_);
    GfxBindFramebuffer(framebuffer_);
    Attach(kGfxColorAttachment, kGfxArgb8);
    Attach(kGfxDepthAttachment, kGfxDepth24Texels);
    GfxBindFramebuffer(0);
    GfxBindFramebuffer(framebuffer_);
    GfxViewport(0, 0, kScreenWidth, kScreenHeight);
    GfxClear(kGfxColor | kGfxDepth);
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

  u32 framebuffer_;

 private:
  static void Attach(uint32_t attachment, uint32_t format) {
    u32 texture;
    GfxGenTextures(1, &texture);
    GfxBindTexture(kGfxTexture2D, texture);
    GfxTexImage2D(kGfxTexture2D, 0, format, kScreenWidth, kScreenHeight, kGfxUnsignedByte, {});
    GfxFramebufferTexture2D(attachment, kGfxTexture2D, texture, 0);
  }
};

}  // namespace title
