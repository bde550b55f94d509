#include "title/stageobjects/point_chains.h"
#include "title/stageobjects/set_kinds.h"

namespace title {

void PointChainPoolAlloc() {}
void PointChainPoolFree() {}

void StageObjSetupChains10(StageObjSetSlot&) {}
void StageObjSetupChains10Mixed(StageObjSetSlot&) {}
void StageObjSetupChains3(StageObjSetSlot&) {}

void StageObjHandlerChains10Companion(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerChains3Fade(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFadeSlope(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFadeRamp(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerPlayerModelFade(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFamilyRefillModels(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFixedModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerFixedKind15(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerEffectsModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerPlayerModel(StageObjSetSlot& slot) { StageObjGridScroll(slot); }

}  // namespace title
