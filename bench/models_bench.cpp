/*
 * Creates animated models until no more can be had, then measures a frame of moving and queuing
 * them against 15 % of a frame. The models are made in the first call and stay.
 */
#include "bench/ratio.h"
#include "bench/scene.h"
#include "title/engine/animation/model_test_util.h"

namespace {

using namespace title;

/// Models of 16 nodes that turn, move and grow: an arm of 15 parts.
void RunModels() {
  static const bool isShown = [] {
    constexpr float kSeconds = 10;
    sample::AnimatedNode arm{.flags = kNodeClipLoops};
    for (int i = 0; i < 15; ++i) {
      // The arm so far becomes the child of a new node. Fifteen rounds around the bare first node
      // give 16, and i % 3 changes the axis from part to part.
      arm = {.resource = "square",
             .translation = {0, 1, 0},
             .curves = {sample::Turning(kChannelAngles + i % 3, kSeconds),
                        sample::Line(kChannelTranslation + i % 3, {{0, 1}, {kSeconds / 2, 2}, {kSeconds, 1}}),
                        sample::Line(kChannelScale, {{0, 1}, {kSeconds, 1.1f}})},
             .children = {arm}};
    }
    // Each round replaced the whole node and its flags, so the outermost one needs this again.
    arm.flags = kNodeClipLoops;
    static const bench::Scene scene(1);
    static const ShownModels models({{.main = {{arm}, 0, kSeconds}}});
    while (ModelCreate(ShownModels::Id(0), {0, 0, -50})) continue;
    return true;
  }();
  benchmark::DoNotOptimize(isShown);
  TaskRunFrame();
  // Nothing here draws the queue, so without this the entries of all runs would pile up.
  RenderQueueReset();
  GfxMatrixMode(kGfxModelView);
  TaskDrawFrame();
}

const bench::Ratio kModels{"256 animated models of 16 nodes, moved and queued, to 15 % of a frame", 1, RunModels,
                           bench::PartOfAFrame(0.15)};

}  // namespace
