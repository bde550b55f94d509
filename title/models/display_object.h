// Models that the scene shows until they are released.
#pragma once

#include "title/vector.h"

namespace title {

struct DisplayObject;

/// A model that plays its animation. Null when there is no room for it.
DisplayObject* ObjectCreateModelEx(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t layer);
/// What the three blocks mean depends on the kind of object; null ones change nothing.
void ObjectSetKindParams(DisplayObject* object, const u32* words, const f32* values, const Matrix* matrix);
void ObjectRelease(Ptr<DisplayObject>& object);

}  // namespace title
