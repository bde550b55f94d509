/*
 * Builds the places of actor parts on the matrix stack, with angles coming in as degrees. A part
 * goes through its model node's rest place first and then through the slot that moves it.
 * ActorPartMatrix balances its own push and pop, while the ActorApply functions leave the top
 * changed for the caller to pop.
 */
#include "title/game/actors/actor_places.h"

#include <algorithm>

#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

void Rotate(uint32_t axes, const Vec3& degrees) {
  if (axes & kPartRotatesZ) MatrixRotateZ(degrees.z * kRadiansPerDegree);
  if (axes & kPartRotatesY) MatrixRotateY(degrees.y * kRadiansPerDegree);
  if (axes & kPartRotatesX) MatrixRotateX(degrees.x * kRadiansPerDegree);
}

}  // namespace

std::optional<Matrix> ActorPartMatrix(const Actor& actor, const Matrix& world, const ActorPartSlot* slots,
                                      int32_t part) {
  const std::span list = ListEntries(slots);
  const auto slot = std::ranges::find(list, part, [](const ActorPartSlot& slot) { return +slot.index; });
  const ActorModelNode* node = ActorFindNode(actor.modelSet, part);
  // Leaves before the push, so that a missing part doesn't unbalance the stack.
  if (!node || slot == list.end()) return {};
  MatrixPushLoad(world);
  ActorApplyNode(*node);
  ActorApplySlot(*slot);
  const Matrix place = MatrixStore();
  MatrixPop();
  return place;
}

void ActorApplyNode(const ActorModelNode& node) {
  MatrixMultiply(MatrixPlace(node.translation, node.rotation * kRadiansPerDegree));
}

void ActorApplySlot(const ActorPartSlot& slot) {
  if (slot.slotFlags & kPartTranslates) MatrixTranslate(slot.translation);
  Rotate(slot.slotFlags, slot.rotation);
}

void ActorApplyWing(const Actor& actor, const SpinPivot& pivot, int32_t wing, const Vec3& directions) {
  MatrixTranslate(pivot.offset);
  Rotate(pivot.axes, directions * actor.spinAngle);
  const ActorModelNode* node = ActorFindNode(actor.modelSet, wing);
  // The node gives only its rest rotation here, as pivot.offset has already set the place.
  if (node) MatrixRotateAngles(node->rotation * kRadiansPerDegree);
}

}  // namespace title
