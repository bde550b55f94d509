// Models that the scene shows until they are released.
#pragma once

#include "title/vector.h"

namespace title {

struct DisplayObject;

// Each makes an object of its own kind. Null when there is no room for it.

/// A model that plays its animation.
DisplayObject* ObjectCreateModelEx(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t layer);
/// A model with one part that can be dimmed.
DisplayObject* ObjectCreateTypedA(uint32_t model, uint32_t dimmedPart, const Vec3& position, const Vec3& angles,
                                  const Vec3& scale, float level);
/// A shadow on the ground.
DisplayObject* ObjectCreateTypedB(const Matrix& matrix, int32_t mode, float scale);
/// The flash of a shot.
DisplayObject* ObjectCreateTypedC(const Matrix& matrix, const Vec3& position, float size);
/// The flame of an engine, as long as it is driven.
DisplayObject* ObjectCreateKind5(const Matrix& matrix, const Vec3& position, const Vec3& scale, float speed);
/// The same flame at all speeds.
DisplayObject* ObjectCreateKind8(const Matrix& matrix, const Vec3& position, const Vec3& scale);

/// What the three blocks mean depends on the kind of object; null ones change nothing.
void ObjectSetKindParams(DisplayObject* object, const u32* words, const f32* values, const Matrix* matrix);
void ObjectRelease(Ptr<DisplayObject>& object);

}  // namespace title
