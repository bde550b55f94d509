// For tests of what lives in the scene by itself.
#pragma once

#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/world/view.h"

namespace title {

/// A scene without anything. The camera looks at the origin from ten metres away.
class SpawnTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    TaskSystemInit(nullptr, nullptr);
    PauseStateClear();
    PauseTaskCreate();
    TimeScaleCreateTask();
    ViewTaskCreate();
    ViewSetLookAt({0, 0, 10}, {0, 0, 0}, 0);
    ObjectManagerCreateTask(0);
    TaskRunFrame();
  }
  ~SpawnTest() override { TaskDestroyAll(); }

  static void RunFrames(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
};

}  // namespace title
