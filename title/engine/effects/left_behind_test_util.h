// For tests: what is still there for others, before and after something has had its share.
#pragma once

#include <algorithm>
#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/world/display_object.h"

namespace title {

inline int FreeLights() {
  constexpr int kOwner = 99;
  int count = 0;
  LightFreeUntagged();  // as drawing does
  while (LightAlloc(kOwner) != kNoLight) ++count;
  LightFreeAllTagged(kOwner);
  return count;
}

/// How many more objects the scene has room for. Effects are among them.
inline int FreeObjects() {
  std::vector<DisplayObject*> objects;
  while (DisplayObject* const object = ObjectAlloc()) objects.push_back(object);
  std::ranges::for_each(objects, ObjectMarkFree);
  return int(objects.size());
}

/// They are there again after the next frame.
inline int FreeTasks() {
  std::vector<TaskRecord*> tasks;
  const auto create = [&] { return TaskCreateTagged(TaskTag("FREE") + uint32_t(tasks.size()), 0, TaskClass::Objects); };
  while (TaskRecord* const task = create()) tasks.push_back(task);
  std::ranges::for_each(tasks, TaskKill);
  return int(tasks.size());
}

}  // namespace title
