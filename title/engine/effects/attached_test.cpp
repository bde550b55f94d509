#include "title/engine/effects/attached.h"

#include "title/engine/effects/spawn_test_util.h"

namespace title {
namespace {

using AttachedTest = SpawnTest;

TEST_F(AttachedTest, ModelsEndByThemselvesAndAreForgotten) {
  const Static<Ptr<DisplayObject>[33]> handles;
  for (const int round : {1, 2}) {
    for (Ptr<DisplayObject>& handle : handles) {
      AttachCreateInto(0, kNoObjectList, {.lifetime = 10}, handle);
      EXPECT_EQ(!handle, &handle == &handles[32]) << "there are 32, round " << round;
    }
    RunFrames(9);
    for (int i = 0; i < 32; ++i) EXPECT_TRUE(handles[i]);
    RunFrames(1);
    for (const Ptr<DisplayObject>& handle : handles) EXPECT_FALSE(handle);
  }

  AttachCreateInto(2, kNoObjectList, {}, handles[0]);
  EXPECT_FALSE(handles[0]) << "no such kind";
  AttachCreateInto(0, kObjectListCount, {}, handles[0]);
  EXPECT_FALSE(handles[0]) << "no such list";
}

TEST_F(AttachedTest, AReleasedModelMakesRoomAtOnce) {
  const Static<Ptr<DisplayObject>[32]> handles;
  for (Ptr<DisplayObject>& handle : handles) AttachCreateInto(1, kNoObjectList, {}, handle);
  AttachRelease(handles[5]);
  EXPECT_FALSE(handles[5]);
  AttachCreateInto(1, kNoObjectList, {}, handles[5]);
  EXPECT_TRUE(handles[5]);
}

}  // namespace
}  // namespace title
