// Things of the scene that live by themselves: models, effects, bursts. The scene steps and draws each of them until
// its owner releases it or, where it is asked to, until it has finished. Whoever makes a new kind derives a struct for
// it, which holds what the kind needs:
//
//   struct Flash : DisplayObject {
//     static constexpr ObjectType kType = kObjectFlash;
//     f32 size;
//   };
//
//   if (Flash* flash = ObjectAlloc<Flash>()) {
//     flash->size = 1;
//     flash->update = FlashUpdate;  // void FlashUpdate(Flash* flash)
//   }
#pragma once

#include <cstdint>
#include <type_traits>

#include "title/engine/core/held.h"
#include "title/engine/math/vector.h"

namespace title {

/// What an object derives from.
enum ObjectType : uint32_t {
  kObjectSpawned = 0,
  kObjectPlacedModel = 4,
  kObjectEngineFlame = 5,
  kObjectOneShotModel = 6,
  kObjectEffect = 7,
  kObjectMountedFlame = 8,
  kObjectPointChain = 9,
  kObjectFlash = 10,
  kObjectGroundShadow = 11,
  kObjectViewModel = 12,
  kObjectAttached = 13,
  kObjectPositionedModel = 15,
  kObjectEffectBundle = 16,
  kObjectModel = 21,
  kObjectStageModel = 22,
};

enum ObjectFlag : uint32_t {
  kObjectInUse = 0x80000000,             ///< without it the object is taken away in the next update
  kObjectFinished = 0x20000000,          ///< its work is over
  kObjectReleased = 0x10000000,          ///< by ObjectRelease: its owner has forgotten it already
  kObjectEndsWhenFinished = 0x08000000,  ///< is taken away when it has finished
  kObjectSuspended = 0x04000000,
};

/// When an object is updated.
enum ObjectUpdateGroup : uint32_t {
  kUpdatedWithObjects = 0,
  kUpdatedBeforeObjects = 1,  ///< those with models
};

struct DisplayObject {
  u32 flags;        ///< ObjectFlag bits; the others are free for the owner
  u32 type;         ///< ObjectType
  u32 updateGroup;  ///< ObjectUpdateGroup
  u32 updateCount;  ///< updates of the scene since it was made
  u32 unused16;
  Fn<void(DisplayObject* object)> update;
  Fn<void(DisplayObject* object)> release;  ///< called when the object is taken away, whole as it was
  Fn<void(DisplayObject* object)> draw;
};
static_assert(sizeof(DisplayObject) == 32);

/// The room that each object has, whatever it derives from.
constexpr size_t kDisplayObjectSize = 668, kDisplayObjectAlignment = 8;

/// A new object without any data, at the end of the list. Null without a scene, or when there are 1,024.
DisplayObject* ObjectAlloc();
template <class T>
T* ObjectAlloc() {
  static_assert(std::is_base_of_v<DisplayObject, T> && std::is_trivially_destructible_v<T>);
  static_assert(sizeof(T) <= kDisplayObjectSize && alignof(T) <= kDisplayObjectAlignment);
  T* object = static_cast<T*>(ObjectAlloc());
  if (object) object->type = T::kType;
  return object;
}

/// The object with its own data; null when it is none of them.
template <class T>
T* ObjectAs(DisplayObject* object) {
  return object && object->type == T::kType ? static_cast<T*>(object) : nullptr;
}

// All accept null and then do nothing. A released object lives on until the next update of the scene.

/// Forgets the handle too.
void ObjectRelease(Ptr<DisplayObject>& handle);
/// Stays where it is while it holds an object that forgets its handle by itself.
using HeldObject = Held<DisplayObject, ObjectRelease>;
/// For objects that the caller has no handle of.
void ObjectMarkFree(DisplayObject* object);
/// Whether it has finished. True for null.
bool ObjectTestFlag29(const DisplayObject* object);
/// Whether the scene leaves it out, neither updated nor drawn.
void ObjectSetSuspended(DisplayObject* object, bool suspended);
/// One more update now, even of a suspended object.
void ObjectCallHandler(DisplayObject* object);

/// A frame that objects can follow: their places are then told in its space.
struct ObjectList {
  Matrix matrix, inverse;
};
constexpr int32_t kNoObjectList = -1, kObjectListCount = 12;

/// Null for another number, or without a scene.
const ObjectList* ObjectGetList(int32_t list);
bool ObjectListSetup(int32_t list, const Matrix& matrix);

/// How far things drift with the scenery in a frame.
inline float ObjectGetManagerFactor() { return 1; }

}  // namespace title
