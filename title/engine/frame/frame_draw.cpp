/*
 * Collects what a frame shows and then draws it: tasks and screens fill the render queue under the
 * main view, its batch lists are merged, and BrmvDrawPasses() draws from them.
 */
#include "title/engine/frame/frame_draw.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/frame/render_passes.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/gfx.h"
#include "title/engine/widgets/screen_manager.h"
#include "title/engine/world/view.h"

namespace title {

void RenderFrameDraw() {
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
  // Gives the game its seed back and keeps the drawing's own for the next frame.
  seed = RandSeed(seedOfGame);
}

}  // namespace title
