// The flash of a gun that fires: one of three models, seen for a moment.
#include <numbers>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/animation/shown_model.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"

namespace title {
namespace {

const Constant<uint32_t> kFlashModels[]{
    {0x825358D0, kModelMuzzleFlash1}, {0x825358D4, kModelMuzzleFlash2}, {0x825358D8, kModelMuzzleFlash3}};
const Constant<float> kSmallest{0x820030C0, 0.8f}, kLargest{0x82019FD8, 1.2f};

struct Flash : ShownModel {
  static constexpr ObjectType kType = kObjectFlash;
  Matrix matrix;
  Vec3 position;
  float size;
  bool isOld;
};

void FlashUpdate(Flash* object) {
  // Tested before isOld is set, so the first update leaves the flash running and the second marks
  // it finished.
  if (object->isOld) object->flags |= kObjectFinished;
  object->isOld = true;
  // Drawn anew in each update, so the flash changes its size while it is seen. With the values
  // here, a size of 2 gives 1.6 to 2.4.
  const float size = RandFloatRange(kSmallest, kLargest) * object->size;
  // Works on a copy: the half turn and the scale would otherwise add up from one update to the
  // next.
  Matrix matrix = object->matrix;
  MatrixApplyTranslate(matrix, object->position);
  MatrixApplyRotateY(matrix, std::numbers::pi_v<float>);
  MatrixApplyScale(matrix, {size, size, size});
  ModelSetPartMatrix(object->model, kWholeModel, matrix);
}

}  // namespace

DisplayObject* ObjectCreateTypedC(const Matrix& matrix, const Vec3& position, float size) {
  Flash* const object = ShownModelCreate(kFlashModels[RandIntRange(0, 2)], FlashUpdate);
  // Callers get null when no object could be made, and must expect it.
  if (!object) return nullptr;
  ModelPlayById(object->model, 0, 0);
  object->flags |= kObjectEndsWhenFinished;
  object->matrix = matrix;
  object->position = position;
  object->size = size;
  return object;
}

}  // namespace title
