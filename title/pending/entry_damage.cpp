/*
 * Leaves entries and their markers as they are, answers contact tests with a default value and
 * hands out no markers.
 */
#include "title/stage/entry_steps.h"
#include "title/stageobjects/markers.h"

namespace title {

void StageObjLinkPartner(StageTaskWork&, StageWorldEntry&) {}
void EntryMarkerUpdate(StageWorldEntry&) {}
void StageObjUpdateMarkers(StageWorldEntry&) {}
PlayerContact StageWorldTestPlayer(const Sphere&, const Vec3&, float) { return {}; }

void Task9Create(uint32_t) {}
Task9Marker* Task9AddMarker() { return nullptr; }
void Task9MarkerSet(Task9Marker*, const Vec3&, int32_t) {}
// Drops the reference without touching the marker itself.
void SetFlagByte8(Ptr<Task9Marker>& marker) { marker = nullptr; }

}  // namespace title
