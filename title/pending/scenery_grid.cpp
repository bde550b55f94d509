#include "title/stageobjects/manager.h"
#include "title/stageobjects/set_slot.h"

namespace title {

void StageObjMgrCreate(uint32_t) {}
void StageObjStartSet(int32_t) {}
void StageObjRestartSet() {}
void StageObjStopSet() {}
void StageObjScrollByPlayer() {}

void StageObjSlotBind(StageObjSetSlot&, int32_t, bool) {}
void StageObjSlotReset(StageObjSetSlot& slot) { slot = {}; }
void StageObjSlotRelease(StageObjSetSlot& slot) { slot = {}; }
bool StageObjGridScroll(StageObjSetSlot&) { return false; }
void StageObjRecordRelease(StageObjRecord&) {}

}  // namespace title
