/*
 * Lets many objects live side by side and catches each at three ages in one picture. `DrawMoments`
 * gives each instance a start frame such that all reach their wanted age together, then runs the
 * title's tasks frame by frame and films the end. `PlaceOf` spreads the instances over a grid
 * before the camera, so the camera must be set first. Afterwards the scene's tasks are replaced,
 * so that the next picture starts empty.
 */
#include "gallery/moments.h"

#include <algorithm>
#include <vector>

#include "gallery/effects.h"
#include "title/engine/animation/model_manager.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/world/view.h"

using namespace title;

namespace gallery {
namespace {

constexpr float kMoments[] = {0.25f, 0.5f, 0.85f};  ///< parts of a life
constexpr int kColumns = 3, kRows = kMostShown / kColumns;
// Whole pixels: 1280 / 9 gives 142 and 720 / 8 gives 90.
constexpr int kCellWidth = kWidth / (kColumns * int(std::size(kMoments))), kCellHeight = kHeight / kRows;

struct Instance {
  int start;  ///< the frame in which it begins
  const Shown& shown;
  Matrix place;
  Life life;

  void Run(int frame) {
    // An instance begins in the first frame that reaches its start, and its life is called with
    // age 0 in that same frame.
    if (frame < start) return;
    if (!life) life = shown.begin(place);
    life(frame - start);
  }
};

/// Where the middle of a cell lies, so far away that what it shows fits.
Matrix PlaceOf(int column, int row, float size) {
  // A pixel spans `metres` at a distance of `metres` times the focal length. A size of 90 makes it
  // 1 metre, so the first cell's middle lies at x = (142 - 1280) / 2 = -569 and y = 315.
  const float metres = size / kCellHeight;  // of a pixel
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(
      place, {metres * (float(column * kCellWidth) + (kCellWidth - kWidth) / 2.f),
              metres * ((kHeight - kCellHeight) / 2.f - float(row * kCellHeight)), -metres * ViewGetFocalLength()});
  return MatrixProduct(ViewGetCameraMatrix(), place);
}

}  // namespace

void ClearScene() {
  for (const TaskId task : {TaskId::Objects, TaskId::Models}) TaskKill(TaskFindById(task));
  TaskRunFrame();
  ModelManagerCreateTask(0, false);
  ObjectManagerCreateTask(0);
  TaskRunFrame();
}

Picture DrawMoments(std::span<const Shown> shown) {
  const Archipelago sky;
  Draw(kPlainScene, sky);  // for the camera

  constexpr int kFilmed = 5;  // the last frames pass while the picture is taken
  // `shown` must not be empty, as `max` needs an element.
  const int frames = kFilmed + std::ranges::max(shown, {}, &Shown::frames).frames;
  std::vector<Instance> instances;
  for (int i = 0; i < std::ssize(shown); ++i) {
    for (int moment = 0; moment < std::ssize(kMoments); ++moment) {
      const int column = i % kColumns * int(std::size(kMoments)) + moment, row = i / kColumns;
      // For 50 frames the ages are 13, 26 and 43.
      const int age = 1 + int(kMoments[moment] * float(shown[i].frames));
      instances.push_back({frames - age, shown[i], PlaceOf(column, row, shown[i].size), nullptr});
    }
  }
  RandSeed(1);
  const auto run = [&instances](int frame) {
    for (Instance& instance : instances) instance.Run(frame);
  };
  for (int frame = 0; frame < frames - kFilmed; ++frame) {
    run(frame);
    TaskRunFrame();
  }
  const Picture picture = Draw(kPlainScene, [&](int frame) {
    sky.Draw(frame);
    run(frames + frame);
  });
  // The lives may hold pointers to objects, so they go before the objects do.
  instances.clear();
  ClearScene();
  return picture;
}

}  // namespace gallery
