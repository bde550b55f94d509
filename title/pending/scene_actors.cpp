#include "title/module/scene_steps.h"

namespace title {

void Task39ShotInit(Task39Work&) {}
void Task39UpdateCamera(Task39Work&) {}
void Task39UpdateObjects(Task39Work&) {}
void Task39ActorCreateForObject(Task39Work&, Task39Object&) {}
void Task39ActorDraw(Task39Work&, const Task39Object&) {}
void Task39EntryElementCreate(Task39Object&) {}

}  // namespace title
