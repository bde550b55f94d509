/*
 * Places a carried thing by its base, offset and angles at each update, with its owner's hooks
 * before and after, and leaves the drawing to the owner's callback.
 */
#include "title/engine/animation/figure_attachment.h"

#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

void Rotate(RotationOrder order, const Vec3& angles) {
  switch (order) {
    case RotationOrder::Zyx:
      // This one call does all three turns; the other orders share the turn about z at the end.
      return MatrixRotateAngles(angles);
    case RotationOrder::Xyz:
      MatrixRotateX(angles.x);
      MatrixRotateY(angles.y);
      break;
    case RotationOrder::Yxz:
      MatrixRotateY(angles.y);
      MatrixRotateX(angles.x);
      break;
  }
  MatrixRotateZ(angles.z);
}

}  // namespace

bool FigureAttachment::Update() {
  if (!isAlive) return false;
  previousPosition = position;
  if (beforeUpdate) beforeUpdate(*this);
  MatrixPushLoad(base);
  MatrixTranslate(offset);
  Rotate(order, angles);
  world = MatrixStore();
  MatrixPop();
  if (afterUpdate) afterUpdate(*this);
  // Taken after the hook, so that a change it makes to the world matrix counts here too.
  position = world.Translation();
  ++updateCount;
  return true;
}

void FigureAttachment::Draw() const {
  if (isDrawn && draw) draw(*this);
}

}  // namespace title
