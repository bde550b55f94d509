// Objects that do nothing but place their model.
#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/animation/shown_model.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Creation only stores the params; it is the update that hands them to the model. The other
// objects here work the same way.
struct PlacedModel : ShownModel {
  static constexpr ObjectType kType = kObjectPlacedModel;
  int32_t dimmedPart;  ///< 0: none
  PlacedModelParams params;
};
void PlacedModelUpdate(PlacedModel* object) {
  const auto& [position, angles, scale, level] = object->params;
  ModelSetPartTransform(object->model, kWholeModel, {position, angles, scale});
  // Without a dimmed part the level has no effect, not even on the whole model.
  if (object->dimmedPart) ModelSetPartLevel(object->model, object->dimmedPart, level);
}

struct OneShotModel : ShownModel {
  static constexpr ObjectType kType = kObjectOneShotModel;
  OneShotModelParams params;
};
void OneShotModelUpdate(OneShotModel* object) {
  ModelSetPartMatrix(object->model, kWholeModel, object->params.matrix);
  // The object ends itself with its animation. ObjectCreateKind6() therefore has to start the
  // animation before the first update, or the object would be finished at once.
  if (!ModelIsPlaying(object->model)) object->flags |= kObjectFinished;
}

// Only the matrix of the mount changes from frame to frame. Position and scale are relative to it
// and keep the values given at creation.
struct MountedFlame : ShownModel {
  static constexpr ObjectType kType = kObjectMountedFlame;
  Vec3 position, scale;
  MountedFlameParams params;
};
void MountedFlameUpdate(MountedFlame* object) {
  // Works on a copy, since params may serve several updates and the offset must not add up.
  Matrix matrix = object->params.matrix;
  // Moved before it is scaled, so the scale changes the flame's size but not its distance from the
  // mount.
  MatrixApplyTranslate(matrix, object->position);
  MatrixApplyScale(matrix, object->scale);
  ModelSetPartMatrix(object->model, kWholeModel, matrix);
}

struct GroundShadow : ShownModel {
  static constexpr ObjectType kType = kObjectGroundShadow;
  bool staysLevel;
  GroundShadowParams params;
};
// The size factor is 0.6 * size + 0.4: 1 for size 1, and still 0.4 for size 0.
const Constant<float> kSizeGain{0x82008BF4, 0.6f}, kLeastSize{0x82008C0C, 0.4f};
const Constant<float> kTurningHeight{0x820090D8, 9}, kTurningDistance{0x82000F34, 2}, kLevelDistance{0x82001994, 5};
const Constant<double> kTurningWidth{0x8201A008, 2}, kTurningThickness{0x8201A010, 1.5},
    kTurningLength{0x8201A018, 2.5};

// Takes x and z from the source, but not its height: the shadow lies at 0 when it stays level, and
// at 9 when it turns. A level one ignores the source's angles too. The other follows those about Y
// and X, while the angle about Z is left out.
void GroundShadowUpdate(GroundShadow* object) {
  const auto& [source, size] = object->params;
  const Vec3 place = source.Translation();
  const float factor = std::fma(size, kSizeGain, kLeastSize);
  Matrix matrix = Matrix::Identity();
  if (object->staysLevel) {
    MatrixApplyTranslate(matrix, {place.x, 0, place.z - kLevelDistance});
    MatrixApplyScale(matrix, {factor, factor, 1});
  } else {
    const Vec3 angles = MatrixGetAngles(source);
    MatrixApplyTranslate(matrix, {place.x, kTurningHeight, place.z - kTurningDistance});
    MatrixApplyRotateY(matrix, angles.y);
    MatrixApplyRotateX(matrix, angles.x);
    // For size 0.5 the factor is 0.7, which gives a scale of 1.4, 1.05 and 1.75.
    MatrixApplyScale(
        matrix, {float(factor * kTurningWidth), float(factor * kTurningThickness), float(factor * kTurningLength)});
  }
  // The size counts twice: it scales the shadow and is its level as well.
  ModelSetPartLevel(object->model, kWholeModel, size);
  ModelSetPartMatrix(object->model, kWholeModel, matrix);
}

struct ViewModel : ShownModel {
  static constexpr ObjectType kType = kObjectViewModel;
  ViewModelParams params;
};
const Constant<float> kLeastLevel{0x820012D8, 0.3f}, kSpeedGain{0x82000F34, 2};

/// Lies around the camera, along its way to the player.
void ViewModelUpdate(ViewModel* object) {
  const float level = object->params.level;
  const Vec3 place = ViewGetPosition();
  Vec3 angles{};
  VecToAngles(PlayerGetPosition() - place, &angles);
  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, place);
  MatrixApplyRotateY(matrix, angles.y);
  MatrixApplyRotateX(matrix, angles.x);
  // Comes last, so that it turns the model about its own axis after that has been aimed at the
  // player.
  MatrixApplyRotateZ(matrix, -ViewGetRotation().z);
  // Level 0 still shows the model, at 0.3 and normal speed; level 1 gives 0.6 and three times the
  // speed.
  ModelSetPartLevel(object->model, kWholeModel, kLeastLevel * (1 + level));
  ModelSetPartMatrix(object->model, kWholeModel, matrix);
  ModelSetSpeed(object->model, std::fma(kSpeedGain, level, 1.f));
}

struct PositionedModel : ShownModel {
  static constexpr ObjectType kType = kObjectPositionedModel;
  PositionedModelParams params;
};
void PositionedModelUpdate(PositionedModel* object) {
  ModelSetPartTransform(object->model, kWholeModel, {.translation = object->params.position});
}

}  // namespace

// The only one here whose model the caller chooses. Gives null when no model could be created, as
// the other create functions do.
DisplayObject* ObjectCreateTypedA(uint32_t model, uint32_t dimmedPart, const PlacedModelParams& params) {
  PlacedModel* const object = ShownModelCreate(model, PlacedModelUpdate);
  if (!object) return nullptr;
  ModelSetDrawLayer(object->model, kShiningLayer);
  // Keeps the lowest byte, the one that names a part, so a whole model number with its part may be
  // passed: 0x02130005 means part 5.
  object->dimmedPart = int32_t(dimmedPart & 0xFF);
  object->params = params;
  return object;
}
// The type of the params picks the overload, so the object has to come from the create function
// that takes the same kind, here ObjectCreateTypedA().
void ObjectSetParams(DisplayObject* object, const PlacedModelParams& params) {
  ShownModelSetParams<PlacedModel>(object, params);
}

DisplayObject* ObjectCreateKind6(const Matrix& matrix) {
  OneShotModel* const object = ShownModelCreate(kModelShockWave, OneShotModelUpdate);
  if (!object) return nullptr;
  ModelPlayById(object->model, 0, 1);
  ModelSetDrawLayer(object->model, kShiningLayer);
  object->params = {matrix};
  return object;
}
void ObjectSetParams(DisplayObject* object, const OneShotModelParams& params) {
  ShownModelSetParams<OneShotModel>(object, params);
}

// ObjectSetParams() can later replace the matrix only; another position or scale needs a new
// object.
DisplayObject* ObjectCreateKind8(const Matrix& matrix, const Vec3& position, const Vec3& scale) {
  MountedFlame* const object = ShownModelCreate(kModelSimpleFlame, MountedFlameUpdate);
  if (!object) return nullptr;
  ModelSetDrawLayer(object->model, kShiningLayer);
  object->position = position;
  object->scale = scale;
  object->params = {matrix};
  return object;
}
void ObjectSetParams(DisplayObject* object, const MountedFlameParams& params) {
  ShownModelSetParams<MountedFlame>(object, params);
}

DisplayObject* ObjectCreateTypedB(const Matrix& matrix, int32_t mode, float size) {
  GroundShadow* const object = ShownModelCreate(kModelGroundShadow, GroundShadowUpdate);
  if (!object) return nullptr;
  // Any mode but 0 means level. It is settled here and isn't part of the params.
  object->staysLevel = mode != 0;
  object->params = {matrix, size};
  return object;
}
void ObjectSetParams(DisplayObject* object, const GroundShadowParams& params) {
  ShownModelSetParams<GroundShadow>(object, params);
}

DisplayObject* ObjectCreateKind12(float level) {
  ViewModel* const object = ShownModelCreate(kModelStreaks, ViewModelUpdate);
  if (!object) return nullptr;
  // Limits the model to a single scene pass, by a mask with one bit for each pass.
  ModelSetPassMask(object->model, 1 << kSceneFlares);
  object->params = {level};
  return object;
}
void ObjectSetParams(DisplayObject* object, const ViewModelParams& params) {
  ShownModelSetParams<ViewModel>(object, params);
}

// Plays from the start at normal speed. Unlike OneShotModelUpdate(), its update doesn't mark the
// object as finished when the animation ends, so it has to be ended from outside.
DisplayObject* ObjectCreateKind15(const Vec3& position) {
  PositionedModel* const object = ShownModelCreate(kModelBirdsOverCanyon, PositionedModelUpdate);
  if (!object) return nullptr;
  // Drawn in the mirrored scene as well as in the main one, so two bits are set.
  ModelSetPassMask(object->model, 1 << kSceneMain | 1 << kSceneMirrored);
  ModelPlayById(object->model, 0, 1);
  object->params = {position};
  return object;
}
void ObjectSetParams(DisplayObject* object, const PositionedModelParams& params) {
  ShownModelSetParams<PositionedModel>(object, params);
}

}  // namespace title
