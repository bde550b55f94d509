// What handles name, and the table that leads from a handle to its object.
#pragma once

#include <memory>

#include "runtime/console/error.h"
#include "runtime/console/handle.h"

namespace console {

class Object {
 public:
  virtual ~Object() = default;
  virtual void OnClose() {}  ///< its handle was closed; other threads may still be busy with it
};

Handle OpenHandle(std::shared_ptr<Object> object);
std::shared_ptr<Object> FindObject(Handle handle);

/// Null, with kErrorInvalidHandle, when the handle isn't open or names another kind of object.
template <class T>
std::shared_ptr<T> Find(Handle handle) {
  auto object = std::dynamic_pointer_cast<T>(FindObject(handle));
  if (!object) SetLastError(kErrorInvalidHandle);
  return object;
}

}  // namespace console
