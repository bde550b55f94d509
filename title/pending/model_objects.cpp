// Objects that show no models.
#include "title/models/model_objects.h"

namespace title {

DisplayObject* ObjectCreateModelEx(uint32_t, const Matrix&, uint32_t, int32_t) { return ObjectAlloc(); }
DisplayObject* ObjectCreateModelValue(uint32_t, const Matrix&, uint32_t, int32_t, int32_t) { return ObjectAlloc(); }
DisplayObject* ObjectCreateModelAlt(uint32_t, const Vec3&, uint32_t) { return ObjectAlloc(); }
DisplayObject* ObjectCreateTypedA(uint32_t, uint32_t, const PlacedModelParams&) { return ObjectAlloc(); }
DisplayObject* ObjectCreateTypedB(const Matrix&, int32_t, float) { return ObjectAlloc(); }
DisplayObject* ObjectCreateTypedC(const Matrix&, const Vec3&, float) { return nullptr; }
DisplayObject* ObjectCreateKind5(const Matrix&, const Vec3&, const Vec3&, float) { return ObjectAlloc(); }
DisplayObject* ObjectCreateKind6(const Matrix&) { return nullptr; }
DisplayObject* ObjectCreateKind8(const Matrix&, const Vec3&, const Vec3&) { return ObjectAlloc(); }
DisplayObject* ObjectCreateKind12(float) { return ObjectAlloc(); }
DisplayObject* ObjectCreateKind15(const Vec3&) { return ObjectAlloc(); }

void ObjectSetParams(DisplayObject*, const ModelObjectParams&) {}
void ObjectSetParams(DisplayObject*, const StageModelParams&) {}
void ObjectSetParams(DisplayObject*, const PlacedModelParams&) {}
void ObjectSetParams(DisplayObject*, const EngineFlameParams&) {}
void ObjectSetParams(DisplayObject*, const MountedFlameParams&) {}
void ObjectSetParams(DisplayObject*, const OneShotModelParams&) {}
void ObjectSetParams(DisplayObject*, const GroundShadowParams&) {}
void ObjectSetParams(DisplayObject*, const ViewModelParams&) {}
void ObjectSetParams(DisplayObject*, const PositionedModelParams&) {}

}  // namespace title
