/*
 * Leads from handles to shared objects through one table under one mutex. Closing a handle empties
 * its entry and raises the use number, so old handles no longer match when the entry is filled
 * again. Whoever found the object before still shares it and keeps it alive.
 */
#include "runtime/console/object.h"

#include <mutex>
#include <utility>
#include <vector>

namespace console {
namespace {

/// A handle holds the entry's index and the number of its use, so that one kept too long doesn't name its successor.
struct Entry {
  std::shared_ptr<Object> object;
  uint32_t use = 1;
};

constexpr uint32_t kIndexBits = 16;
// Uses run from 1 to 16384, so a handle is never 0 and its top bit stays clear.
constexpr uint32_t kUses = 1 << 14;

struct Table {
  std::mutex mutex;
  std::vector<Entry> entries;
  std::vector<uint32_t> free;

  Entry* Find(Handle handle) {
    const uint32_t index = handle & ((1 << kIndexBits) - 1);
    if (index >= entries.size()) return nullptr;
    Entry& entry = entries[index];
    return entry.object && entry.use == handle >> kIndexBits ? &entry : nullptr;
  }
};

Table& Handles() {
  static Table& table = *new Table;  // the title's threads may outlive the statics
  return table;
}

}  // namespace

Handle OpenHandle(std::shared_ptr<Object> object) {
  Table& table = Handles();
  std::lock_guard lock(table.mutex);
  if (table.free.empty()) {
    table.free.push_back(static_cast<uint32_t>(table.entries.size()));
    table.entries.emplace_back();
  }
  const uint32_t index = table.free.back();
  table.free.pop_back();
  Entry& entry = table.entries[index];
  entry.object = std::move(object);
  // The first handle is 0x10000; closed and opened again, entry 0 gives 0x20000.
  return entry.use << kIndexBits | index;
}

std::shared_ptr<Object> FindObject(Handle handle) {
  Table& table = Handles();
  std::lock_guard lock(table.mutex);
  const Entry* entry = table.Find(handle);
  return entry ? entry->object : nullptr;
}

bool CloseHandle(Handle handle) {
  // Taken out of the table so that OnClose and the destructor run without the lock; they may then
  // use handles themselves.
  std::shared_ptr<Object> object;
  {
    Table& table = Handles();
    std::lock_guard lock(table.mutex);
    if (Entry* entry = table.Find(handle)) {
      object = std::move(entry->object);
      // After 16384 it starts again at 1.
      entry->use = entry->use % kUses + 1;
      table.free.push_back(handle & ((1 << kIndexBits) - 1));
    }
  }
  if (!object) {
    SetLastError(kErrorInvalidHandle);
    return false;
  }
  object->OnClose();
  return true;
}

}  // namespace console
