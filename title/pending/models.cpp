#include "title/models/display_object.h"
#include "title/models/model_manager.h"
#include "title/models/scene_objects.h"
#include "title/models/target_watch.h"

namespace title {

void ModelManagerCreateTask(uint32_t) {}
void ObjectManagerCreateTask(uint32_t) {}
void TargetWatchCreateTask() {}

DisplayObject* ObjectCreateModelEx(uint32_t, const Matrix&, uint32_t, int32_t) { return nullptr; }
void ObjectSetKindParams(DisplayObject*, const u32*, const f32*, const Matrix*) {}
void ObjectRelease(Ptr<DisplayObject>&) {}

}  // namespace title
