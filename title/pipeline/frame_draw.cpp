#include "title/pipeline/frame_draw.h"

#include "title/core/application.h"
#include "title/families/render_passes.h"
#include "title/pipeline/lights.h"
#include "title/pipeline/render_queue.h"
#include "title/render/gfx.h"
#include "title/stagestate/view.h"
#include "title/tasks/game_start.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

Matrix frameView = Matrix::Identity();

}  // namespace

void RenderInstallAppHooks() {
  AppSetDrawHook(RenderFrameDraw);
  AppSetFrameHook(GameFrameHook);
}

void RenderFrameDraw() {
  if (!TaskIsFrameUpdated()) return;
  RenderQueueReset();
  LightSelect(0);
  ViewPush(kMainView);
  frameView = ViewGetViewMatrix();
  GfxMatrixMode(kGfxModelView);
  GfxLoadIdentity();
  RenderQueueBeginBatch();
  TaskDrawFrame();
  RenderQueueMergeBatchLists();
  ViewPop();

  BrmvDrawPasses();
  LightFreeUntagged();
}

const Matrix& RenderGetFrameViewMatrix() { return frameView; }

}  // namespace title
