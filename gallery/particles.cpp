#include "gallery/particles.h"

#include <cmath>

#include "gallery/effects.h"
#include "title/core/random.h"
#include "title/effects/effect.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"
#include "title/transform/matrix.h"

using namespace title;

namespace gallery {
namespace {

/// An effect in front of the camera: x is to the right, y up, and its place in the middle of a cell.
struct Shown {
  int32_t kind;
  float size;        ///< metres that the cell is high
  int frames;        ///< up to the last picture
  int fed = 0;       ///< frames in which its owner makes new particles
  Vec3 direction{};  ///< of these
  Vec3 way{};        ///< of the owner, by frame
  int count = 1;     ///< particles that start together, by chance up to `scatter` to each side
  float scatter = 0;
};

constexpr Vec3 kFlight{0.9f, 0.15f, 0};
const Shown kShown[] = {
    {.kind = 10, .size = 7, .frames = 30, .fed = 99, .direction = {-1, 0, 0}},
    {.kind = 63, .size = 16, .frames = 36, .fed = 99, .way = kFlight},
    {.kind = 1, .size = 30, .frames = 50, .fed = 99, .way = kFlight},
    {.kind = 75, .size = 90, .frames = 55},
    {.kind = 73, .size = 70, .frames = 58, .count = 5},
    {.kind = 76, .size = 60, .frames = 70, .direction = {0, 0.05f, 0}, .count = 4, .scatter = 0.08f},
    {.kind = 47, .size = 24, .frames = 10},
    {.kind = 48, .size = 20, .frames = 45, .count = 5, .scatter = 0.2f},
    {.kind = 71, .size = 50, .frames = 70, .count = 5, .scatter = 0.3f},
    {.kind = 49, .size = 60, .frames = 20},
    {.kind = 46, .size = 40, .frames = 45, .count = 9, .scatter = 0.5f},
    {.kind = 30, .size = 36, .frames = 22, .count = 16, .scatter = 1},
    {.kind = 45, .size = 24, .frames = 40, .count = 40, .scatter = 0.3f},
    {.kind = 74, .size = 50, .frames = 48, .direction = {0, 0.6f, 0}, .count = 14, .scatter = 0.25f},
    {.kind = 50, .size = 36, .frames = 50, .fed = 99, .way = {0.6f, -0.3f, 0}},
    {.kind = 58, .size = 8, .frames = 18, .count = 16, .scatter = 0.2f},
    {.kind = 9, .size = 30, .frames = 45, .fed = 99, .way = {0.7f, -0.1f, 0}},
    {.kind = 51, .size = 30, .frames = 50, .fed = 99, .way = {0.6f, -0.1f, 0}},
    {.kind = 52, .size = 24, .frames = 20, .fed = 99, .direction = {0.8f, 0, 0}},
    {.kind = 24, .size = 6, .frames = 10, .fed = 99},
    {.kind = 69, .size = 30, .frames = 45, .fed = 99, .way = {0.6f, 0.2f, 0}},
};
constexpr int kColumns = 3, kRows = 7, kMoments = 3;
constexpr int kCellWidth = kWidth / (kColumns * kMoments), kCellHeight = kHeight / kRows;

struct Instance {
  const Shown& shown;
  Matrix place;
  int start;  ///< the frame in which it begins
  Ptr<DisplayObject> effect;

  void Run(int frame) {
    const int age = frame - start;
    if (age < 0) return;
    if (!effect) {
      std::vector<EffectParams> params(shown.count, At(0));
      for (EffectParams& one : params) {
        if (shown.scatter) *one.direction += Scatter();
      }
      effect = EffectCreateMulti(shown.kind, kNoObjectList, params);
    } else if (age < shown.fed) {
      EffectApplyParams(effect, At(age));
    }
  }

 private:
  /// The way leads through the middle.
  EffectParams At(int age) const {
    return {.position = shown.way * (float(age) - float(shown.frames) / 2),
            .direction = shown.direction,
            .matrix = place,
            .flags = kEffectFixedStep};
  }
  Vec3 Scatter() const {
    const auto side = [this] { return RandFloatRange(-shown.scatter, shown.scatter); };
    const float x = side(), y = side();
    return {x, y, side()};
  }
};

/// Where the middle of a cell lies, so far away that the effect fits.
Matrix PlaceOf(int column, int row, float size) {
  const float metres = size / kCellHeight;  // of a pixel
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(
      place, {metres * (float(column * kCellWidth) + (kCellWidth - kWidth) / 2.f),
              metres * ((kHeight - kCellHeight) / 2.f - float(row * kCellHeight)), -metres * ViewGetFocalLength()});
  return MatrixProduct(ViewGetCameraMatrix(), place);
}

}  // namespace

Picture DrawParticles() {
  const Archipelago sky;
  Draw(kPlainScene, sky);  // for the camera

  constexpr int kFrames = 100;
  std::vector<Instance> instances;
  for (int i = 0; i < std::ssize(kShown); ++i) {
    for (int moment = 0; moment < kMoments; ++moment) {
      constexpr float kParts[] = {0.25f, 0.5f, 0.85f};
      const int column = i % kColumns * kMoments + moment, row = i / kColumns;
      const int age = 1 + int(kParts[moment] * float(kShown[i].frames));
      instances.push_back({kShown[i], PlaceOf(column, row, kShown[i].size), kFrames - age, nullptr});
    }
  }
  RandSeed(1);
  const auto run = [&instances](int frame) {
    for (Instance& instance : instances) instance.Run(frame);
  };
  constexpr int kFilmed = 5;  // the last ones pass while the picture is taken
  for (int frame = 0; frame < kFrames - kFilmed; ++frame) {
    run(frame);
    TaskRunFrame();
  }
  return Draw(kPlainScene, [&](int frame) {
    sky.Draw(frame);
    run(kFrames + frame);
  });
}

}  // namespace gallery
