/*
 * Fires no shots: spawning and searching return null, hit tests are false, and moves leave a
 * record where it is.
 */
#include "title/gametasks/shots.h"

namespace title {

void Task22Create(uint32_t) {}
uint32_t Task22GetKindWord52(int32_t) { return 0; }
int32_t Task22GetKindWord0(int32_t) { return 1; }

Task22Record* Task22Spawn(const Task22SpawnParams&) { return nullptr; }
Task22Record* Task22FindRootByMask(uint32_t) { return nullptr; }
Task22Record* Task22FindChildByMask(const Task22Record&, uint32_t) { return nullptr; }
void Task22RecordSetFlags(Task22Record&, uint32_t) {}
bool Task22HitTest(Task22Record&, const Sphere&) { return false; }
bool Task22RecSegmentHit(Task22Record&, int32_t) { return false; }
void Task22RemoveAll() {}

// This and the two below return 1, which leaves a value multiplied by them unchanged.
float Task22SetGetPlayerTimeScale() { return 1; }
float Task22SetGetFloat() { return 1; }
float Task22SetGetDamageScale() { return 1; }

void Task22RecUpdateWorld(Task22Record&) {}
void Task22RecMoveStraight(Task22Record&) {}

}  // namespace title
