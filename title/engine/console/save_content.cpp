/*
 * Puts each call into a StorageRequest for one shared Storage object, and asks that object whether
 * a request still runs. These functions keep no state of their own.
 */
#include "title/engine/console/save_content.h"

#include "title/engine/console/storage.h"

namespace title {
namespace {

Storage storage;

}  // namespace

void SaveContentRequestSave(int user, const void* data, uint32_t size, bool isUnasked) {
  storage.Begin(
      {.kind = StorageRequest::Kind::Save, .user = user, .source = data, .size = size, .isUnasked = isUnasked});
}

void SaveContentRequestLoad(int user, void* data, uint32_t capacity, SaveContentLoaded done, bool offersNew,
                            bool isUnasked) {
  // The same buffer is source and destination: it takes what is loaded, and it holds the data for
  // a new save when `offersNew` leads to one.
  storage.Begin({.kind = StorageRequest::Kind::Load,
                 .user = user,
                 .source = data,
                 .destination = data,
                 .size = capacity,
                 .done = done,
                 .offersNew = offersNew,
                 .isUnasked = isUnasked});
}

void SaveContentRequestDevice(int user, uint32_t size) {
  storage.Begin({.kind = StorageRequest::Kind::ChooseDevice, .user = user, .size = size});
}

bool SaveContentIsIdle() { return !storage.IsRunning(); }

bool SaveContentKeepAside(const void* data, uint32_t size) {
  return storage.KeepAside({static_cast<const uint8_t*>(data), size});
}

}  // namespace title
