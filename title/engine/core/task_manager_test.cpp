/*
 * Drives the task system through actors whose callbacks write to a shared log, then compares the
 * log with the expected order. The fixture sets the system up with an empty log for each test;
 * afterwards all tasks are destroyed and the heap must look as before, so each test also checks
 * that work areas are given back. Creation alone doesn't run callbacks, which lets a test fill in
 * an actor before its init.
 */
#include "title/engine/core/task_manager.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "title/engine/core/memory.h"

namespace title {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> log;

std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

/// Its work area holds a name, and what else its update does.
struct Actor {
  char name[12];
  Fn<void()> act;
};

void ActorInit(Actor* actor) { log.push_back(std::string("init ") + actor->name); }
void ActorUpdate(Actor* actor) {
  log.push_back(actor->name);
  if (actor->act) actor->act();
}
void ActorDestroy(Actor* actor) { log.push_back(std::string("destroy ") + actor->name); }
void ActorDraw(Actor* actor) { log.push_back(std::string("draw ") + actor->name); }

TaskRecord* MakeActor(int id, int taskClass, void (*act)() = nullptr) {
  TaskRecord* task =
      TaskCreateById<Actor>(TaskId{id}, TaskClass{taskClass}, {ActorInit, ActorUpdate, ActorDestroy, ActorDraw});
  if (!task) return nullptr;
  Actor* actor = TaskGetWork<Actor>(task);
  // Init is still pending here, so the name is in place when ActorInit logs it.
  std::snprintf(actor->name, sizeof actor->name, "%d", id);
  actor->act = act;
  return task;
}

class TaskManager : public testing::Test {
 protected:
  TaskManager() {
    TaskSystemInit(nullptr, nullptr);
    log.clear();
  }
  ~TaskManager() {
    TaskDestroyAll();
    EXPECT_EQ(MemHeapDump(kHeapMain), heap_);
  }

  // Taken before the constructor's body runs, so before any task exists.
  const std::string heap_ = MemHeapDump(kHeapMain);
};

TEST_F(TaskManager, RunsTasksByClassAndThenInTheOrderOfTheirCreation) {
  MakeActor(1, 12);
  MakeActor(2, 5);
  TaskStart(MakeActor(3, 5));
  MakeActor(4, 3);
  EXPECT_THAT(TakeLog(), ElementsAre("init 3"));
  TaskRunFrame();
  // All waiting inits come before the first update. Task 3 has had its init, so it only updates,
  // after task 2 of the same class.
  EXPECT_THAT(TakeLog(), ElementsAre("init 4", "init 2", "init 1", "4", "2", "3", "1"));
  TaskDrawFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("draw 4", "draw 2", "draw 3", "draw 1"));

  TaskKill(TaskFindById(TaskId{3}));
  MakeActor(5, 5);
  EXPECT_FALSE(TaskIsAliveById(TaskId{3}));
  TaskRunFrame();
  // The killed task ends in the first walk of the pass; task 5 then follows 2 within class 5.
  EXPECT_THAT(TakeLog(), ElementsAre("destroy 3", "init 5", "4", "2", "5", "1"));
}

TEST_F(TaskManager, FindsTasksByNumberOrTag) {
  TaskRecord* numbered = TaskCreateById(TaskId{TaskTag("ABCD")}, 0, TaskClass{1});
  EXPECT_EQ(TaskFindByTag(TaskTag("ABCD")), numbered);
  TaskRecord* tagged = TaskCreateTagged(TaskTag("EFGH"), 16, TaskClass{0});
  EXPECT_EQ(TaskFindByTag(TaskTag("EFGH")), tagged);
  EXPECT_FALSE(TaskFindById(TaskId{TaskTag("EFGH")}));
  // Refused because the tagged task owns 16 bytes; the numbered one has size 0 and takes a loan.
  EXPECT_FALSE(TaskSetWork(tagged, numbered));
  EXPECT_TRUE(TaskSetWork(numbered, tagged));
  EXPECT_EQ(TaskFindWork(TaskId{TaskTag("ABCD")}), tagged);
}

TEST_F(TaskManager, KillsTheWholeFamilyOfATask) {
  MakeActor(1, 1, [] {
    MakeActor(2, 2, [] { MakeActor(3, 3); });
    MakeActor(4, 4);
    // Otherwise each further frame would create tasks 2 and 4 anew.
    TaskGetWork<Actor>(TaskFindById(TaskId{1}))->act = nullptr;
  });
  MakeActor(5, 5, [] { EXPECT_FALSE(TaskHasLiveChild()); });
  TaskRunFrame();
  TakeLog();
  TaskRecord* parent = TaskFindById(TaskId{1});
  EXPECT_TRUE(TaskHasLiveChild(parent));
  // Task 2, its child 3, and task 4. They are only marked, so their destroys run in the next
  // frame.
  EXPECT_EQ(TaskKillChildren(parent), 3);
  EXPECT_FALSE(TaskHasLiveChild(parent));
  TaskRunFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("destroy 2", "destroy 3", "destroy 4", "1", "5"));
}

TEST_F(TaskManager, ChildrenOutliveTheirParent) {
  MakeActor(1, 1, [] {
    MakeActor(2, 2);
    TaskKillCurrent();
  });
  TaskRunFrame();
  TakeLog();
  TaskRunFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("destroy 1", "2"));
  // Release cleared the link when task 1 ended.
  EXPECT_FALSE(TaskFindById(TaskId{2})->parent);
}

TEST_F(TaskManager, ANewTaskTakesThePlaceOfItsNamesake) {
  TaskRunFrame();
  MakeActor(1, 1);
  MakeActor(1, 1);
  EXPECT_THAT(log, IsEmpty());  // the first one had not begun
  TaskRunFrame();
  MakeActor(1, 1);
  TaskRunFrame();
  // The pair before the first frame leaves one init and no destroy; the third actor ends the
  // second at once, before its own frame.
  EXPECT_THAT(TakeLog(), ElementsAre("init 1", "1", "destroy 1", "init 1", "1"));
}

TEST_F(TaskManager, ATaskMayReplaceItselfAndItsNeighbours) {
  MakeActor(1, 1, [] {
    Actor* self = TaskFindWork<Actor>(TaskId{1});
    MakeActor(2, 1);
    TaskRecord* successor = MakeActor(1, 1);
    EXPECT_NE(successor->work, self);
    EXPECT_STREQ(self->name, "1");  // its work area lasts until it returns
    self->act = nullptr;
  });
  MakeActor(2, 1);
  MakeActor(3, 1);
  TaskRunFrame();
  // Both replacements are linked behind task 3 in class 1, so the same pass reaches them and runs
  // their init just before their update.
  EXPECT_THAT(TakeLog(), ElementsAre("init 1", "init 2", "init 3", "1", "destroy 2", "destroy 1", "3", "init 2", "2",
                                     "init 1", "1"));
  EXPECT_FALSE(TaskFindById(TaskId{1})->parent);
}

TEST_F(TaskManager, ATaskMayCreateItsSuccessorWhenItIsDestroyed) {
  TaskRecord* task = TaskCreateById<Actor>(TaskId{1}, TaskClass{1}, {.destroy = [](Actor* actor) {
                                             ActorDestroy(actor);
                                             MakeActor(1, 1);
                                             // The old work area must still be writable after the
                                             // successor exists.
                                             actor->name[0] = 0;
                                           }});
  TaskRunFrame();
  TaskKill(task);
  TaskRunFrame();
  // The first name is empty because the work area starts zeroed and this test doesn't fill it in.
  EXPECT_THAT(TakeLog(), ElementsAre("destroy ", "init 1", "1"));
}

TEST_F(TaskManager, AWorkAreaEndsWithItsTask) {
  struct Owner {
    s32 number = 5;
    ~Owner() { log.push_back("end"); }
  };
  for (const bool hasRun : {false, true}) {
    TaskRecord* const task = TaskCreateById<Owner>(
        TaskId{1}, TaskClass{1}, {.destroy = [](Owner* owner) { log.push_back(std::to_string(owner->number)); }});
    // Without a frame the init stays pending, so destroy is skipped, but the destructor still
    // runs.
    if (hasRun) TaskRunFrame();
    TaskKill(task);
    EXPECT_THAT(TakeLog(), IsEmpty());
    TaskRunFrame();
    if (hasRun) {
      EXPECT_THAT(TakeLog(), ElementsAre("5", "end"));
    } else {
      EXPECT_THAT(TakeLog(), ElementsAre("end"));
    }
  }
}

TEST_F(TaskManager, SleepsForSomePassesOrUntilWoken) {
  TaskRecord* task = MakeActor(1, 1);
  TaskStart(task);
  TakeLog();
  TaskSleep(task, 2);
  for (int i = 0; i < 2; ++i) {
    TaskRunFrame();
    TaskDrawFrame();
  }
  EXPECT_THAT(TakeLog(), IsEmpty());
  TaskRunFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("1"));

  TaskSleep(task, 0);
  for (int i = 0; i < 5; ++i) TaskRunFrame();
  EXPECT_THAT(TakeLog(), IsEmpty());
  TaskWake(task);
  TaskRunFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("1"));
}

TEST_F(TaskManager, HaltsOnlyTheTasksThatAgreedToIt) {
  TaskSetRunFlags(MakeActor(1, 1), 2);
  MakeActor(2, 1);
  TaskSetPause(true);
  TaskRunFrame();
  TaskDrawFrame();
  // A halt stops updates and draws, but not the init.
  EXPECT_THAT(TakeLog(), ElementsAre("init 1", "init 2", "2", "draw 2"));
  TaskSetPause(false);
  TaskRunFrame();
  EXPECT_THAT(TakeLog(), ElementsAre("1", "2"));
}

TEST_F(TaskManager, HasRoomFor127Tasks) {
  for (int i = 1; i <= 127; ++i) ASSERT_TRUE(MakeActor(i, i % 16));
  // The root holds one of the 128 records.
  EXPECT_FALSE(MakeActor(128, 0));
  EXPECT_TRUE(MakeActor(64, 0));  // in place of its namesake
  // Task 1 is ended before the allocation fails, which frees the record that the next line needs.
  EXPECT_FALSE(TaskCreateById(TaskId{1}, INT32_MAX, TaskClass{0}));
  EXPECT_TRUE(MakeActor(128, 0));  // a task without a work area takes no room
}

}  // namespace
}  // namespace title
