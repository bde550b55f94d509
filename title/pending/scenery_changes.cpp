/*
 * Keeps scenery transitions and flares inert: steps, releases and chain drawing do nothing, and
 * queries give fixed answers.
 */
#include "title/spawn/flares.h"
#include "title/stageobjects/manager.h"
#include "title/stageobjects/set_kinds.h"

namespace title {

void StageObjTransitionStep(StageObjMgrWork&) {}
void StageObjScreenFxStep(StageObjMgrWork&) {}
void StageObjLightViewStep() {}

// Reports -1 for the active set even after StageObjQueueNextSet, which drops its request.
int32_t StageObjGetActiveSetId() { return -1; }
void StageObjSetTransitionControl(bool, bool) {}
void StageObjQueueNextSet(int32_t, bool) {}
bool StageObjGetStatusByte() { return true; }
bool StageObjValueIsDefault() { return true; }
void StageObjSetFlagBit30(bool) {}
float StageObjGetOffsetY() { return 0; }

void StageObjReleaseChains10(StageObjSetSlot&) {}
void StageObjReleaseChains3(StageObjSetSlot&) {}
void StageObjReleaseObject(StageObjSetSlot&) {}
void StageObjReleaseTwoObjects(StageObjSetSlot&) {}
void StageObjReleaseEffects(StageObjSetSlot&) {}
void StageObjDrawChains10(StageObjRecord&) {}
void StageObjDrawChains3(StageObjRecord&) {}

// Eight value-initialised entries, so only indices 0 to 7 are valid.
const StageObjPartKind stageObjPartKinds[8] = {};

// Refuses every flare, which leaves the list calls below with nothing to keep or draw.
bool FlareSubmit(int32_t, const FlareParams&) { return false; }
void FlareListInit() {}
void FlareListClear() {}
void FlareListUpdate() {}
void FlareListDraw() {}

}  // namespace title
