/*
 * Keeps up to 128 tasks in a fixed table and threads them on one list, sorted by class, with
 * parent and sibling links beside it. TaskSystemInit must come first, since the list hangs from
 * the root record. TaskRunFrame makes one or more passes over the list that end, initialise and
 * update tasks, and TaskDrawFrame walks the same list. TaskKill only sets a flag; the next pass
 * that reaches the task unlinks it, and its memory goes back once none of its callbacks is
 * running.
 */
#include "title/engine/core/task_manager.h"

#include <algorithm>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/memory.h"
#include "title/engine/core/pause.h"

namespace title {
namespace {

constexpr int kClasses = 16;

constexpr int kMaxTasks = 128;
Static<TaskRecord[kMaxTasks]> records;
TaskRecord& root = records[0];
void (*workEnds[kMaxTasks])(void* work);  ///< of the records' tasks

struct {
  // After setup all entries are the root. A first task of class 5 then becomes entry 5 to 15,
  // while 0 to 4 stay the root.
  TaskRecord* lastOfClass[kClasses];  ///< the last task of this class or a lower one
  TaskRecord* current;                ///< its callback runs
  // Unlink moves it on when that very task goes, so ForEachTask doesn't step onto a freed record.
  TaskRecord* upcoming;               ///< after the current one, if that ends
  int32_t passIndex;
  bool catchUp;
  bool laterPass;
  bool frameUpdated;
  bool halted;
} state;

uint32_t Tag(TaskId id) { return static_cast<uint32_t>(id); }

void Link(TaskRecord& task) {
  const int first = static_cast<int>(+task.taskClass);
  TaskRecord* before = state.lastOfClass[first];
  task.previous = before;
  task.next = before->next;
  if (task.next) task.next->previous = &task;
  before->next = &task;
  // Higher classes without tasks of their own share this entry and must move too. With tasks in
  // classes 5 and 12, another one of class 5 becomes entry 5 to 11 and leaves 12 alone.
  for (int i = first; i < kClasses && state.lastOfClass[i] == before; ++i) state.lastOfClass[i] = &task;

  TaskRecord* parent = task.parent;
  if (!parent) return;
  task.previousSibling = parent->lastChild;
  (parent->lastChild ? parent->lastChild->nextSibling : parent->firstChild) = &task;
  parent->lastChild = &task;
}

void Unlink(TaskRecord& task) {
  task.previous->next = task.next;
  if (task.next) task.next->previous = task.previous;
  for (TaskRecord*& last : state.lastOfClass) {
    if (last == &task) last = task.previous;
  }
  if (state.upcoming == &task) state.upcoming = task.next;

  if (task.previousSibling) task.previousSibling->nextSibling = task.nextSibling;
  if (task.nextSibling) task.nextSibling->previousSibling = task.previousSibling;
  if (!task.parent) return;
  if (task.parent->firstChild == &task) task.parent->firstChild = task.nextSibling;
  if (task.parent->lastChild == &task) task.parent->lastChild = task.previousSibling;
}

auto& WorkEndOf(const TaskRecord& task) { return workEnds[&task - records.begin()]; }

/// What a running callback may still use: the work area, and the record as parent of new tasks.
void Release(TaskRecord& task) {
  // The record may soon hold another task, so the children must forget it.
  for (TaskRecord* child = task.firstChild; child; child = child->nextSibling) child->parent = nullptr;
  // What is still needed is copied out before the record is cleared, because from then on Create
  // may hand it out, even to a task made by `end`. A lent work area has size 0, so `end` gets null
  // and nothing is freed.
  void* const work = task.workSize > 0 ? task.work.get() : nullptr;
  const auto end = std::exchange(WorkEndOf(task), nullptr);
  task = {};
  if (end) end(work);
  if (work) MemHeapFree(kHeapMain, work);
}

void Free(TaskRecord& task) {
  Unlink(task);
  // Zero flags hide the task from lookups, while a positive callDepth still keeps Create from
  // reusing the record. Call then releases it when the outermost callback returns.
  task.flags = 0;
  task.callbacks = {};
  if (task.callDepth == 0) Release(task);
}

void Call(TaskRecord& task, TaskCallback callback, f32 TaskRecord::*time = &TaskRecord::updateTime) {
  if (!callback) return;
  const uint32_t start = FrameClockNow();
  ++task.callDepth;
  callback(task.work);
  --task.callDepth;
  task.*time += static_cast<float>(FrameClockSince(start));
  if (!task.flags && task.callDepth == 0) Release(task);
}

void Init(TaskRecord& task) {
  Call(task, task.callbacks.init);
  // Cleared only after the callback, so a task that is replaced during its own init ends without
  // its destroy.
  task.flags &= ~kTaskInitPending;
}

/// Ends a task that may be running, or may create its successor in its destroy.
void End(TaskRecord& task) {
  // Taken out first, so that a destroy which creates a task of the same id doesn't run twice:
  // Create calls End again, which finds null here and frees the task.
  const TaskCallback destroy = task.callbacks.destroy;
  task.callbacks.destroy = nullptr;
  task.flags |= kTaskKilled;
  if (!(task.flags & kTaskInitPending)) Call(task, destroy);
  // Zero when such a nested End has already freed it.
  if (task.flags) Free(task);
}

template <class Wanted>
TaskRecord* Find(Wanted wanted) {
  for (TaskRecord* task = &root; task; task = task->next) {
    if (wanted(*task)) return task;
  }
  return nullptr;
}

TaskRecord* Create(TaskId id, uint32_t tag, int32_t workSize, TaskClass taskClass) {
  // The old task goes first, so its record and memory can serve the new one. It is gone even if
  // null is returned below. Tagged tasks share one id, so both id and tag must match.
  if (TaskRecord* old = Find([&](const TaskRecord& task) { return task.id == id && task.tag == tag; })) End(*old);

  TaskRecord* task =
      std::ranges::find_if(records, [](const TaskRecord& record) { return !record.flags && record.callDepth == 0; });
  if (task == records.end()) return nullptr;
  void* work = nullptr;
  if (workSize > 0 && !(work = MemAllocZeroed(workSize))) return nullptr;

  *task = {.id = id,
           .tag = tag,
           .flags = kTaskInUse | kTaskInitPending,
           .taskClass = taskClass,
           .work = work,
           .workSize = std::max(workSize, 0),
           .parent = state.current};
  Link(*task);
  return task;
}

/// False for null and for a task that has ended.
bool Exists(const TaskRecord* task) { return task && task->flags; }
bool IsAlive(const TaskRecord* task) { return task && !(task->flags & kTaskKilled); }

int32_t KillDescendants(TaskRecord& task) {
  int32_t killed = 0;
  for (TaskRecord* child = task.firstChild; child; child = child->nextSibling) {
    killed += KillDescendants(*child) + 1;
    TaskKill(child);
  }
  return killed;
}

/// Calls `visit` for each task. Callbacks may create and end any tasks meanwhile; new ones behind the visited task get
/// their turn too.
template <class Visit>
void ForEachTask(Visit visit) {
  for (TaskRecord* task = &root; task;) {
    state.current = task;
    state.upcoming = task->next;
    visit(*task);
    // Reading `next` only now picks up tasks that the visit has linked in behind this one.
    task = task->flags ? task->next.get() : state.upcoming;
  }
  state.current = state.upcoming = nullptr;
}

bool IsHalted(const TaskRecord& task) { return state.halted && task.flags & kTaskHaltable; }

void CountSleep(TaskRecord& task) {
  if (task.sleepCount > 0) {
    // TaskSleep(task, 2) counts 2, 1, 0 over two skipped passes; the third pass finds 0 and wakes
    // the task in time for its update.
    --task.sleepCount;
  } else if (task.sleepCount == 0) {
    task.flags &= ~kTaskAsleep;
  }
}

void RunPass() {
  state.laterPass = state.passIndex > 0;
  const bool rootOnly = PauseSecondIsActive();
  const bool paused = rootOnly || PauseIsActive();
  const auto isPaused = [&](const TaskRecord& task) { return paused && !(task.flags & kTaskRunsInPause); };

  // Separate walks, so that tasks killed earlier are gone before the inits, and waiting inits are
  // done before the first update. A pause delays inits, but not ends.
  ForEachTask([](TaskRecord& task) {
    if (task.flags & kTaskKilled) End(task);
  });
  ForEachTask([&](TaskRecord& task) {
    if (task.flags & kTaskInitPending && !isPaused(task)) Init(task);
  });
  ForEachTask([&](TaskRecord& task) {
    if (task.flags & kTaskAsleep) CountSleep(task);
    if (!(task.flags & kTaskInitPending)) Call(task, task.preUpdate);
    if (isPaused(task) || (rootOnly && &task != &root) || IsHalted(task)) return;

    if (task.flags & kTaskKilled) return End(task);
    if (task.flags & kTaskAsleep) return;
    // Catches tasks that were created during this walk, so they update in the same pass.
    if (task.flags & kTaskInitPending) Init(task);
    Call(task, task.callbacks.update);
  });
  state.laterPass = false;
  ++state.passIndex;
}

}  // namespace

void TaskSystemInit(TaskCallback rootUpdate, TaskCallback rootDraw) {
  std::ranges::fill(records, TaskRecord{});
  std::ranges::fill(workEnds, nullptr);
  // `previous` points to the root itself so that Unlink works on it too.
  root = {.flags = kTaskRoot | kTaskRunMode | kTaskRunsInPause | kTaskInUse,
          .isRoot = 1,
          .callbacks = {.update = rootUpdate, .draw = rootDraw},
          .previous = &root};
  state = {};
  std::ranges::fill(state.lastOfClass, &root);
}

TaskRecord* TaskCreateById(TaskId id, int32_t workSize, TaskClass taskClass) {
  return Create(id, Tag(id), workSize, taskClass);
}

TaskRecord* TaskCreateTagged(uint32_t tag, int32_t workSize, TaskClass taskClass) {
  TaskRecord* task = Create(TaskId::Tagged, tag, workSize, taskClass);
  if (task) task->flags |= kTaskTagged;
  return task;
}

bool TaskSetCallbacks(TaskRecord* task, const TaskCallbackSet& callbacks) {
  if (!Exists(task)) return false;
  task->callbacks = callbacks;
  return true;
}

TaskCallback TaskSetPreUpdate(TaskRecord* task, TaskCallback callback) {
  if (!Exists(task)) return nullptr;
  return std::exchange(task->preUpdate, callback);
}

void TaskSetRunFlags(TaskRecord* task, uint32_t mode) {
  if (!Exists(task)) return;
  if (mode & 1) task->flags |= kTaskRunMode;
  if (mode & 2) task->flags |= kTaskHaltable;
}

void TaskSetRunsInPause(TaskRecord* task, bool runs) {
  if (!Exists(task)) return;
  task->flags &= ~kTaskRunsInPause;
  if (runs) task->flags |= kTaskRunsInPause;
}

void TaskSetWorkEnd(TaskRecord* task, void (*end)(void* work)) {
  if (Exists(task)) WorkEndOf(*task) = end;
}

bool TaskSetWork(TaskRecord* task, void* work) {
  // Replacing an area of the task's own would lose the pointer that Release has to free.
  if (!Exists(task) || task->workSize != 0) return false;
  task->work = work;
  return true;
}

void TaskStart(TaskRecord* task) {
  if (Exists(task)) Init(*task);
}

void TaskRestart(TaskRecord* task) {
  if (!Exists(task)) return;
  Call(*task, task->callbacks.destroy);
  // Does nothing if destroy has ended the task, because Free clears the callbacks.
  Call(*task, task->callbacks.init);
}

bool TaskKill(TaskRecord* task) {
  if (!Exists(task)) return false;
  task->flags |= kTaskKilled;
  return true;
}

bool TaskKillCurrent() { return TaskKill(state.current); }

int32_t TaskKillChildren(TaskRecord* task) {
  if (!task) task = state.current;
  return task ? KillDescendants(*task) : 0;
}

TaskRecord* TaskFindById(TaskId id) {
  return Find([&](const TaskRecord& task) { return task.id == id && task.tag == Tag(id); });
}

TaskRecord* TaskFindByTag(uint32_t tag) {
  return Find([&](const TaskRecord& task) { return task.tag == tag; });
}

bool TaskIsAliveById(TaskId id) { return IsAlive(TaskFindById(id)); }
bool TaskIsAliveByTag(uint32_t tag) { return IsAlive(TaskFindByTag(tag)); }

bool TaskHasLiveChild(const TaskRecord* task) {
  if (!task) task = state.current;
  return task && IsAlive(task->firstChild);
}

bool TaskSleep(TaskRecord* task, int32_t count) {
  if (!Exists(task)) return false;
  task->flags |= kTaskAsleep;
  // CountSleep neither counts nor clears -1.
  task->sleepCount = count > 0 ? count : -1;
  return true;
}

bool TaskWake(TaskRecord* task) {
  if (!Exists(task)) return false;
  task->flags &= ~kTaskAsleep;
  task->sleepCount = 0;
  return true;
}

void TaskRunFrame() {
  for (TaskRecord& task : records) task.updateTime = task.drawTime = 0;
  state.passIndex = 0;
  state.catchUp = true;
  // With 2 late steps, passes 0 and 1 are catch-up passes and pass 2 is the regular one.
  for (int32_t i = std::min(FrameGetLateSteps(), kMostCatchUpPasses); i > 0; --i) RunPass();
  state.catchUp = false;
  RunPass();
  state.frameUpdated = true;
}

void TaskDrawFrame() {
  ForEachTask([](TaskRecord& task) {
    // A pause doesn't matter here: paused tasks are still drawn, halted ones aren't.
    if (task.flags & (kTaskAsleep | kTaskKilled | kTaskInitPending) || IsHalted(task)) return;
    Call(task, task.callbacks.draw, &TaskRecord::drawTime);
  });
}

// Ends tasks from the front until none is left, so those that a destroy creates meanwhile are
// ended as well.
void TaskDestroyAll() {
  while (root.next) End(*root.next);
  Free(root);
}

int32_t TaskGetPassIndex() { return state.passIndex; }
bool TaskIsCatchUpPass() { return state.catchUp; }
bool TaskIsLaterPass() { return state.laterPass; }
bool TaskIsFrameUpdated() { return state.frameUpdated; }
void TaskSetPause(bool paused) { state.halted = paused; }

}  // namespace title
