// Objects that callers name by ids from 1 on.
#pragma once

#include <algorithm>
#include <array>
#include <optional>

#include "title/engine/core/guest.h"

namespace title {

template <class Object, uint32_t kCapacity>
class ObjectTable {
 public:
  /// Null: the id isn't in use.
  Object* Find(uint32_t id) { return id - 1 < kCapacity && objects_[id - 1] ? &*objects_[id - 1] : nullptr; }

  /// New objects with the lowest free ids; all ids are 0 where there aren't enough.
  void Generate(int count, u32* ids) {
    int taken = 0;
    for (; taken < count && firstFree_ <= kCapacity; ++firstFree_) {
      if (Find(firstFree_)) continue;
      objects_[firstFree_ - 1].emplace();
      ids[taken++] = firstFree_;
    }
    if (taken >= count) return;
    for (int i = 0; i < taken; ++i) Remove(ids[i]);
    std::fill_n(ids, count, 0);
  }

  void Remove(uint32_t id) {
    if (!Find(id)) return;
    objects_[id - 1].reset();
    firstFree_ = std::min(firstFree_, id);
  }

 private:
  std::array<std::optional<Object>, kCapacity> objects_;
  uint32_t firstFree_ = 1;  // no id before it is free
};

}  // namespace title
