/*
 * Ignores scene effects, markers, emitters and fades. Handler and timed entry lookups return null
 * for any id, so their callers need a null check, and Task39TableWord12 returns 0 for any index.
 */
#include "title/module/scene_steps.h"

namespace title {

void Task39EntryElementOff(Task39Work&, int32_t) {}
void Task39MarkerUpdate(Task39Work&, Task39Object&) {}
void Task39StartEffectSlot(Task39Work&, const SceneEvent&, const Task39Object&) {}
void Task39UpdateEffectSlots(Task39Work&) {}
void Task39StopEffectSlots(Task39Work&) {}
void Task39RequestAdd(Task39Work&, const SegmentEmitter&) {}
void Task39UpdateEmitters(Task39Work&) {}
void Task39FadesStep(Task39Work&) {}
void Task39FadesDraw(const Task39Work&) {}

const SceneHandlers* Task39FindHandler(int32_t) { return nullptr; }
const SceneFocus* Task39FindTimedEntry(int32_t, float) { return nullptr; }
int32_t Task39TableWord12(int32_t) { return 0; }

}  // namespace title
