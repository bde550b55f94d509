// Objects that show no models. Those that nobody releases aren't made, so that the scene keeps its room.
#include "title/models/model_objects.h"

namespace title {

static DisplayObject* Make(uint32_t flags) { return flags & kModelObjectEnds ? nullptr : ObjectAlloc(); }

DisplayObject* ObjectCreateModelEx(uint32_t, const Matrix&, uint32_t flags, int32_t) { return Make(flags); }
DisplayObject* ObjectCreateModelValue(uint32_t, const Matrix&, uint32_t flags, int32_t, int32_t) { return Make(flags); }
DisplayObject* ObjectCreateModelAlt(uint32_t, const Vec3&, uint32_t flags) { return Make(flags); }

void ObjectSetParams(DisplayObject*, const ModelObjectParams&) {}
void ObjectSetParams(DisplayObject*, const StageModelParams&) {}

}  // namespace title
