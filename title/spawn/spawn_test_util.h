// For tests of what lives in the scene by itself.
#pragma once

#include "title/models/scene_objects.h"
#include "title/pipeline/pause.h"
#include "title/render/render_test_util.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/time_scale.h"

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
  static void RunFrames(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
};

}  // namespace title
