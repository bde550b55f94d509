/*
 * Makes no point chains: creation returns null, and the setup, move and setting calls change
 * nothing. The set handlers only pass their slot to StageObjGridScroll, so every such kind behaves
 * as a plain scrolling grid.
 */
#include "title/stageobjects/point_chains.h"
#include "title/stageobjects/set_kinds.h"

namespace title {

void PointChainPoolAlloc() {}
void PointChainPoolFree() {}
void PointChainKindsInit() {}
DisplayObject* PointChainCreate(int32_t, int32_t, const PointChainParams&) { return nullptr; }
// Works for the null that PointChainCreate returns, since ObjectRelease accepts an empty handle
// and leaves it null.
void PointChainDestroy(Ptr<DisplayObject>& chain) { ObjectRelease(chain); }
void PointChainMove(DisplayObject*, const PointChainParams&) {}
void PointChainSetMatrix(DisplayObject*, const Matrix&) {}
void PointChainSetEnabled(DisplayObject*, bool) {}
void PointChainClampCount(DisplayObject*, int32_t) {}

void StageObjSetupChains10(StageObjSetSlot&) {}
void StageObjSetupChains10Mixed(StageObjSetSlot&) {}
void StageObjSetupChains3(StageObjSetSlot&) {}

void StageObjHandlerChains10Companion(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerChains3Fade(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFadeSlope(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFadeRamp(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerPlayerModelFade(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFamilyRefillModels(StageObjSetSlot& slot) {
  // Models are refilled only after a scroll that reports true. StageObjGridScroll in
  // scenery_grid.cpp returns false, so with it the refill isn't reached.
  if (StageObjGridScroll(slot)) StageObjRefillFamilyModels(slot);
}
void StageObjHandlerFixedModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFixedKind15(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerEffectsModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerPlayerModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }

}  // namespace title
