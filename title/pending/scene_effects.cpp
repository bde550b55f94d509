#include "title/module/scene_steps.h"

namespace title {

void Task39MarkerUpdate(Task39Work&, Task39Object&) {}
void Task39StartEffectSlot(Task39Work&, const SceneEvent&, const Task39Object&) {}
void Task39UpdateEffectSlots(Task39Work&) {}
void Task39UpdateEmitters(Task39Work&) {}
void Task39FadesStep(Task39Work&) {}
void Task39FadesDraw(const Task39Work&) {}

const SceneHandlers* Task39FindHandler(int32_t) { return nullptr; }
uint8_t Task39FindTimedEntry(int32_t, float) { return 0; }
int32_t Task39TableWord12(int32_t) { return 0; }

}  // namespace title
