// What sets hold beside their records: chains of points, effects and models.
#include "title/engine/effects/effect.h"
#include "title/engine/effects/point_chains.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

const Constant<float> kUsualSight{0x820090BC, 10000};

// Goes by the slot's columns and rows, so it has to run before the slot is cleared.
// StageObjSlotRelease calls the release of the kind first for that reason.
void ReleaseChains(StageObjSetSlot& slot) {
  ForEachRecord(slot, slot.columns, slot.rows, [](StageObjRecord& record, int32_t, int32_t) {
    for (Ptr<DisplayObject>& chain : record.chains) PointChainDestroy(chain);
  });
}

}  // namespace

void StageObjReleaseChains10(StageObjSetSlot& slot) {
  ReleaseChains(slot);
  // Sets the range to 1 to 10000, so that one chosen for this set doesn't outlast it.
  ViewSetClipRange(1, kUsualSight);
  ObjectRelease(slot.companions[0]);
}
void StageObjReleaseChains3(StageObjSetSlot& slot) {
  ReleaseChains(slot);
  PointChainDestroy(slot.chain);
}
void StageObjReleaseObject(StageObjSetSlot& slot) { ObjectRelease(slot.companions[0]); }
void StageObjReleaseTwoObjects(StageObjSetSlot& slot) {
  for (Ptr<DisplayObject>& companion : slot.companions) ObjectRelease(companion);
}
void StageObjReleaseEffects(StageObjSetSlot& slot) {
  // Taken by reference, so that clearing it reaches the slot and no pointer to a stopped effect
  // stays there.
  for (Ptr<DisplayObject>& effect : slot.effects) {
    EffectStop(effect, true);
    effect = nullptr;
  }
  ObjectRelease(slot.companions[0]);
  ViewSetClipRange(1, kUsualSight);
}

void StageObjDrawChains10(StageObjRecord& record) {
  // Read once, because all chains of the record stand at the same place.
  const Matrix place = MatrixStore();
  for (DisplayObject* const chain : record.chains) {
    PointChainSetMatrix(chain, place);
    PointChainMove(chain, {.level = record.rowFades[1]});
    PointChainSetEnabled(chain, true);
  }
}
void StageObjDrawChains3(StageObjRecord& record) {
  for (size_t i = 0; i < std::size(record.showsChain); ++i) {
    if (!record.showsChain[i]) continue;
    // Each chain gets its height from the record's own place. Without push and pop the heights
    // would add up: 5 and 8 would put the second chain at 13.
    MatrixPush();
    MatrixTranslate({0, record.chainHeights[i], 0});
    PointChainSetMatrix(record.chains[i], MatrixStore());
    PointChainSetEnabled(record.chains[i], true);
    MatrixPop();
  }
}

}  // namespace title
