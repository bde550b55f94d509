// Everything in the title that lives longer than one call is a task: it has a work area, and callbacks that run in each
// frame. Tasks run by class, 0 to 15, then in the order of their creation. A task that is created while another one's
// callback runs becomes its child.
#pragma once

#include <cstdint>
#include <memory>
#include <new>
#include <type_traits>

#include "title/engine/core/guest.h"
#include "title/engine/core/task_ids.h"

namespace title {

using TaskCallback = Fn<void(void* work)>;

struct TaskCallbackSet {
  TaskCallback init;
  TaskCallback update;
  TaskCallback destroy;  ///< runs only after init has run
  TaskCallback draw;
};
static_assert(sizeof(TaskCallbackSet) == 16);

/// The callbacks of tasks whose work area is a `Work`. Those left out do nothing.
template <class Work>
struct TaskCallbacks {
  void (*init)(Work*) = nullptr;
  void (*update)(Work*) = nullptr;
  void (*destroy)(Work*) = nullptr;
  void (*draw)(Work*) = nullptr;

  operator TaskCallbackSet() const { return {init, update, destroy, draw}; }
};

enum TaskFlag : uint32_t {
  kTaskInUse = 0x1,
  kTaskInitPending = 0x2,
  kTaskKilled = 0x4,  ///< ends when the next update pass reaches it
  kTaskRunsInPause = 0x10,
  kTaskAsleep = 0x40,
  kTaskTagged = 0x200,
  kTaskHaltable = 0x400,  ///< stands still while TaskSetPause says so
  kTaskRunMode = 0x10000,
  kTaskRoot = 0x40000000,
};

struct TaskRecord {
  Big<TaskId> id;
  u32 tag;    ///< four characters, or the id of a numbered task
  u32 flags;  ///< TaskFlag bits; 0: the record is free
  Big<TaskClass> taskClass;
  Ptr<void> work;
  s32 workSize;  ///< 0: the work area isn't the task's own
  u32 isRoot;
  s32 sleepCount;  ///< update passes to skip
  TaskCallbackSet callbacks;
  TaskCallback preUpdate;
  s32 callDepth;  ///< callbacks under way
  Ptr<TaskRecord> previous, next;
  Ptr<TaskRecord> parent, firstChild, lastChild;
  Ptr<TaskRecord> nextSibling, previousSibling;
  f32 updateTime, drawTime;  ///< of the last frame, in microseconds
};
static_assert(sizeof(TaskRecord) == 92);

/// The tag of a task that is known by four characters: `TaskTag("GSWT")`.
consteval uint32_t TaskTag(const char (&name)[5]) {
  uint32_t tag = 0;
  for (int i = 3; i >= 0; --i) tag = tag << 8 | static_cast<uint8_t>(name[i]);
  return tag;
}

void TaskSystemInit(TaskCallback rootUpdate, TaskCallback rootDraw);

/// A new task with a zeroed work area of its own. Ends an older task of the same id or tag at once. Null when there is
/// no room. Its init runs in the next update pass unless TaskStart is called.
TaskRecord* TaskCreateById(TaskId id, int32_t workSize, TaskClass taskClass);
TaskRecord* TaskCreateTagged(uint32_t tag, int32_t workSize, TaskClass taskClass);

/// All calls with a task accept null and then do nothing.
bool TaskSetCallbacks(TaskRecord* task, const TaskCallbackSet& callbacks);
/// Bit 0 marks the task for its owner, bit 1 lets TaskSetPause halt it.
void TaskSetRunFlags(TaskRecord* task, uint32_t mode);
void TaskSetRunsInPause(TaskRecord* task, bool runs);
/// Runs before the task's own work area is given back.
void TaskSetWorkEnd(TaskRecord* task, void (*end)(void* work));
/// Runs init now.
void TaskStart(TaskRecord* task);
/// Runs destroy, then init.
void TaskRestart(TaskRecord* task);

// The engine offers these as well; no task of this game needs them.

/// Runs before each update, also in the pause and while the task sleeps. Gives back the previous one.
TaskCallback TaskSetPreUpdate(TaskRecord* task, TaskCallback callback);
/// Lends a work area to a task that has none of its own.
bool TaskSetWork(TaskRecord* task, void* work);

/// Makes a `Work` of the task's work area. It ends with the task, also when neither init nor destroy have run.
template <class Work>
TaskRecord* TaskMakeWork(TaskRecord* task, const TaskCallbacks<Work>& callbacks) {
  if (!task) return nullptr;
  new (task->work.get()) Work{};
  if constexpr (!std::is_trivially_destructible_v<Work>) {
    TaskSetWorkEnd(task, [](void* work) { std::destroy_at(static_cast<Work*>(work)); });
  }
  TaskSetCallbacks(task, callbacks);
  return task;
}

/// `TaskCreateById<SysLoadWork>(TaskId::SystemLoad, TaskClass::Game, {Init, Update})`: a task with a `SysLoadWork`.
template <class Work>
TaskRecord* TaskCreateById(TaskId id, TaskClass taskClass, const TaskCallbacks<std::type_identity_t<Work>>& callbacks) {
  return TaskMakeWork<Work>(TaskCreateById(id, sizeof(Work), taskClass), callbacks);
}
template <class Work>
TaskRecord* TaskCreateTagged(uint32_t tag, TaskClass taskClass,
                             const TaskCallbacks<std::type_identity_t<Work>>& callbacks) {
  return TaskMakeWork<Work>(TaskCreateTagged(tag, sizeof(Work), taskClass), callbacks);
}

bool TaskKill(TaskRecord* task);
bool TaskKillCurrent();
/// Kills all descendants of the task, or of the current one; returns their number.
int32_t TaskKillChildren(TaskRecord* task = nullptr);

/// A task is found from its creation to its end, so also before its init and after it was killed.
TaskRecord* TaskFindById(TaskId id);
TaskRecord* TaskFindByTag(uint32_t tag);
/// Whether there is one that hasn't been killed.
bool TaskIsAliveById(TaskId id);
bool TaskIsAliveByTag(uint32_t tag);
/// Looks at the oldest child only, of the task or of the current one.
bool TaskHasLiveChild(const TaskRecord* task = nullptr);

template <class Work = void>
Work* TaskGetWork(const TaskRecord* task) {
  return task ? static_cast<Work*>(task->work.get()) : nullptr;
}
template <class Work = void>
Work* TaskFindWork(TaskId id) {
  return TaskGetWork<Work>(TaskFindById(id));
}

/// Skips `count` update passes, and all draws meanwhile; 0: until TaskWake.
bool TaskSleep(TaskRecord* task, int32_t count);
bool TaskWake(TaskRecord* task);

/// The update passes of a frame: one, and one more for each display period missed, up to four.
void TaskRunFrame();
void TaskDrawFrame();
/// Ends all tasks, the root too.
void TaskDestroyAll();

/// The update pass within the frame, from 0.
int32_t TaskGetPassIndex();
/// False in the last pass of each frame.
bool TaskIsCatchUpPass();
/// True in all update passes of a frame but the first one, which has seen what was pressed.
bool TaskIsLaterPass();
/// Whether the first frame's update is over.
bool TaskIsFrameUpdated();
/// Halts the tasks that have run mode 2.
void TaskSetPause(bool paused);

}  // namespace title
