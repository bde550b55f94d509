/*
 * Hooks the game into the application and draws its frames. The tasks and then the screens fill
 * one batch of the render queue inside the main view; the further passes follow once that view is
 * popped.
 */
#include "title/pipeline/frame_draw.h"

#include "title/core/application.h"
#include "title/core/random.h"
#include "title/families/render_passes.h"
#include "title/pipeline/lights.h"
#include "title/pipeline/render_queue.h"
#include "title/render/gfx.h"
#include "title/screens/screen_manager.h"
#include "title/stagestate/view.h"
#include "title/tasks/game_start.h"
#include "title/tasks/task_manager.h"

namespace title {

void RenderInstallAppHooks() {
  AppSetDrawHook(RenderFrameDraw);
  AppSetFrameHook(GameFrameHook);
}

void RenderFrameDraw() {
  // Leaves before the seeds are swapped, so a skipped frame touches neither.
  if (!TaskIsFrameUpdated()) return;
  static uint32_t seed = 1;
  const uint32_t seedOfGame = RandSeed(seed);  // the game is the same however many frames are drawn
  RenderQueueReset();
  LightSelect(0);
  ViewBeginFrame();
  ViewPush(kMainView);
  GfxMatrixMode(kGfxModelView);
  GfxLoadIdentity();
  RenderQueueBeginBatch();
  TaskDrawFrame();
  ScreenManagerDrawAll();
  RenderQueueMergeBatchLists();
  ViewPop();

  BrmvDrawPasses();
  LightFreeUntagged();
  // Gives the game its seed back and keeps the drawing's own for the next frame. A return in
  // between would leave the game on the wrong one.
  seed = RandSeed(seedOfGame);
}

}  // namespace title
