// What the objects that show an animated model have in common.
#pragma once

#include <cstdint>

#include "title/engine/animation/model_queries.h"
#include "title/engine/world/display_object.h"

namespace title {

constexpr int32_t kWholeModel = 0;
/// What shines is drawn in front of the effects.
constexpr int kShiningLayer = 21;

struct ShownModel : DisplayObject {
  u32 model;  ///< its key
};

/// Null without such a model, or when there is no room.
template <class T>
T* ShownModelCreate(uint32_t model, void (*update)(T* object)) {
  T* const object = ObjectAlloc<T>();
  if (!object) return nullptr;
  object->model = ModelCreate(model);
  if (!object->model) {
    ObjectMarkFree(object);
    return nullptr;
  }
  object->updateGroup = kUpdatedBeforeObjects;
  object->update = update;
  object->release = +[](ShownModel* released) { ModelRemove(released->model); };
  return object;
}

/// For the ObjectSetParams of its kind.
template <class T, class Params>
void ShownModelSetParams(DisplayObject* object, const Params& params) {
  if (T* const shown = ObjectAs<T>(object)) shown->params = params;
}

}  // namespace title
