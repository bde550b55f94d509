// For tests: the people of the sample game.
#pragma once

#include "sample/scenes/crew.h"
#include "title/engine/animation/figures.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {

class CrewTest : public SceneTest {
 protected:
  enum Motion { kStand, kAhead, kLaunch, kWalk };

  void SetUp() override {
    SceneTest::SetUp();
    LoadSampleGame();
    Task45FilesLoad();
    // The loader moves on by these ticks. The check for failure ends the wait when a file can't be
    // read, where the loop could otherwise go on for ever.
    while (Task45FilesBusy()) {
      ASSERT_FALSE(FileLoaderHasFailed());
      FileLoaderTick();
    }
    TimeScaleCreateTask();
    Task45Create();
    TaskRunFrame();
  }
  // The tasks go first: the figures they own were built from a skeleton in the files released
  // next.
  void TearDown() override {
    TaskDestroyAll();
    Task45FilesRelease();
    SceneTest::TearDown();
  }

  // Null when no figure can be made. The task owns the result, so a test needn't destroy it.
  static Task45Element* Create(const char* kind, const Vec3& position, int32_t motion = kStand) {
    Task45Element* const element = Task45ElementCreate();
    if (!element) return nullptr;
    element->SetKind(Task45KindFind(kind));
    Matrix place = Matrix::Identity();
    // The translation is the last column of the matrix.
    for (int axis = 0; axis < 3; ++axis) place[axis][3] = position[axis];
    element->SetMatrix(place);
    element->PlayMotion(motion);
    element->rig.layers[0].loops = element->rig.layers[1].loops = true;
    return element;
  }
};

}  // namespace title
