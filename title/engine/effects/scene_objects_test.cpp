/*
 * Checks the object manager through probes, objects whose update, draw and release each add an
 * entry to one shared log. Update and Draw run the tasks for one frame and then empty the log, so
 * an expectation sees just the calls since the last one. Each test starts with its own task system
 * and manager. Together they pin down the order of calls, the moment a released object really
 * goes, suspension, the room for objects and the frames of lists.
 */
#include "title/engine/effects/scene_objects.h"

#include <gmock/gmock.h>

#include <string>
#include <utility>
#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/world/display_object.h"

namespace title {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Says what is done with it.
struct Probe : DisplayObject {
  static constexpr ObjectType kType = kObjectFlash;
  u32 name;
  Fn<void()> then;  ///< what its update does besides
};
std::vector<std::string> calls;

std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
void Note(const char* call, const Probe& probe) { calls.push_back(call + std::string(1, char(+probe.name))); }

// Null when the manager has no room. The given flags are added to those the object already has
// instead of replacing them.
Ptr<DisplayObject> Make(char name, ObjectUpdateGroup group = kUpdatedWithObjects, uint32_t flags = 0) {
  Probe* const probe = ObjectAlloc<Probe>();
  if (!probe) return nullptr;
  probe->name = name;
  probe->updateGroup = group;
  probe->flags |= flags;
  probe->update = +[](Probe* one) {
    Note("update ", *one);
    if (one->then) one->then();
  };
  probe->release = +[](Probe* one) { Note("release ", *one); };
  probe->draw = +[](Probe* one) { Note("draw ", *one); };
  return probe;
}

class SceneObjectsTest : public testing::Test {
 protected:
  void SetUp() override {
    TaskSystemInit(nullptr, nullptr);
    ObjectManagerCreateTask(0);
  }
  static std::vector<std::string> Update() {
    TaskRunFrame();
    return TakeCalls();
  }
  static std::vector<std::string> Draw() {
    TaskDrawFrame();
    return TakeCalls();
  }
};

TEST_F(SceneObjectsTest, AreUpdatedDrawnAndReleasedInTheirOrder) {
  Ptr<DisplayObject> a = Make('a'), b = Make('b'), c = Make('c', kUpdatedBeforeObjects);
  // Runs inside the update of a, yet d is still updated in that same frame, behind b.
  static_cast<Probe*>(a.get())->then = +[] { Make('d'); };
  EXPECT_THAT(Update(), ElementsAre("update c", "update a", "update b", "update d"));
  EXPECT_EQ(c->updateCount, 1u);
  EXPECT_THAT(Draw(), ElementsAre("draw a", "draw b", "draw c", "draw d"));

  // Otherwise each further update of a would make another d.
  static_cast<Probe*>(a.get())->then = nullptr;
  DisplayObject* const released = b;
  ObjectRelease(b);
  EXPECT_EQ(b, nullptr);
  // The pointer is null by now, so a second release must do nothing.
  ObjectRelease(b);
  ObjectMarkFree(c);
  EXPECT_NE(Make('e').get(), released) << "it isn't gone yet";
  // Neither b nor c is drawn any more, but their release functions wait for the end of the next
  // update, and run just once.
  EXPECT_THAT(Draw(), ElementsAre("draw a", "draw d", "draw e"));
  EXPECT_THAT(Update(), ElementsAre("update a", "update d", "update e", "release b", "release c"));
  EXPECT_THAT(Update(), ElementsAre("update a", "update d", "update e"));
}

TEST_F(SceneObjectsTest, EndWhenTheyHaveFinished) {
  // Needs both flags to end: the finished a without kObjectEndsWhenFinished lives on, and so does
  // c, which has that flag but hasn't finished.
  Ptr<DisplayObject> kept = Make('a'), ending = Make('b', kUpdatedWithObjects, kObjectEndsWhenFinished);
  const DisplayObject* const early = Make('c', kUpdatedBeforeObjects, kObjectEndsWhenFinished);
  EXPECT_FALSE(ObjectTestFlag29(kept));
  for (DisplayObject* object : {kept.get(), ending.get()}) object->flags |= kObjectFinished;
  EXPECT_TRUE(ObjectTestFlag29(kept));
  // Null counts as finished, so an owner of several parts can ask about those that are already
  // gone.
  EXPECT_TRUE(ObjectTestFlag29(nullptr));
  EXPECT_THAT(Update(), ElementsAre("update c", "update a", "update b", "release b"));
  EXPECT_EQ(early->updateCount, 1u);
}

TEST_F(SceneObjectsTest, CanBeSuspendedAndUpdatedByTheirOwners) {
  const Ptr<DisplayObject> object = Make('a');
  ObjectSetSuspended(object, true);
  EXPECT_THAT(Update(), IsEmpty());
  EXPECT_THAT(Draw(), IsEmpty());
  // An owner's call reaches the update in spite of the suspension. The count is then 2, though the
  // update itself has run once.
  ObjectCallHandler(object);
  EXPECT_THAT(TakeCalls(), ElementsAre("update a"));
  EXPECT_EQ(object->updateCount, 2u);
  ObjectSetSuspended(object, false);
  EXPECT_THAT(Update(), ElementsAre("update a"));
}

TEST_F(SceneObjectsTest, HaveRoomFor1024) {
  for (int game = 0; game < 2; ++game) {
    Ptr<DisplayObject> last;
    for (int i = 0; i < 1024; ++i) {
      last = ObjectAlloc();
      ASSERT_NE(last, nullptr) << i;
    }
    EXPECT_EQ(ObjectAlloc(), nullptr);
    last->draw = +[](DisplayObject*) { ADD_FAILURE() << "it was released"; };
    ObjectRelease(last);
    // A released object keeps its place until a frame has run.
    EXPECT_EQ(ObjectAlloc(), nullptr);
    TaskRunFrame();
    EXPECT_NE(ObjectAlloc(), nullptr) << "and it is empty:";
    // Would call the failing draw from above if the new object had inherited it.
    TaskDrawFrame();

    TaskKill(TaskFindById(TaskId::Objects));
    TaskRunFrame();  // the task of the early objects lives on
    EXPECT_EQ(ObjectAlloc(), nullptr);
    EXPECT_EQ(ObjectGetList(0), nullptr);
    ObjectManagerCreateTask(0);
  }
}

TEST_F(SceneObjectsTest, FollowTheFramesOfLists) {
  const glm::mat4 frame = glm::rotate(glm::translate(glm::mat4(1), {1, 2, 3}), 0.7f, {0.6f, 0.8f, 0});
  ExpectNear(ObjectGetList(11)->inverse, glm::mat4(1));
  EXPECT_TRUE(ObjectListSetup(11, FromGlm(frame)));
  ExpectNear(ObjectGetList(11)->matrix, frame);
  ExpectNear(ObjectGetList(11)->inverse, glm::inverse(frame));
  // Lists run from 0 to 11, so these are the nearest numbers outside.
  for (int32_t list : {-1, 12}) {
    EXPECT_FALSE(ObjectListSetup(list, Matrix::Identity()));
    EXPECT_EQ(ObjectGetList(list), nullptr);
  }
}

}  // namespace
}  // namespace title
