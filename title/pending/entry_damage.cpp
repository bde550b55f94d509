#include "title/stage/entry_steps.h"
#include "title/stageobjects/markers.h"

namespace title {

void StageObjLinkPartner(StageTaskWork&, StageWorldEntry&) {}
void EntryMarkerUpdate(StageWorldEntry&) {}
void StageObjUpdateMarkers(StageWorldEntry&) {}
void StageEntryDamage(StageWorldEntry&) {}
void StageKillReport(StageWorldEntry&) {}
PlayerContact StageWorldTestPlayer(const Sphere&, const Vec3&, float) { return {}; }

void Task9Create(uint32_t) {}

}  // namespace title
