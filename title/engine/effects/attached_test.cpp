#include "title/engine/effects/attached.h"

#include <array>

#include "title/engine/effects/effect_bundle.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/spawn_test_util.h"

namespace title {
namespace {

class AttachedTest : public SpawnTest {};

TEST_F(AttachedTest, ModelsEndByThemselvesAndAreForgotten) {
  const Static<Ptr<DisplayObject>[33]> handles;
  for (const int round : {1, 2}) {
    for (Ptr<DisplayObject>& handle : handles) {
      AttachCreateInto(0, kNoObjectList, {.lifetime = 10}, handle);
      EXPECT_EQ(+handle.get() == nullptr, &handle == &handles[32]) << "there are 32, round " << round;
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

TEST_F(AttachedTest, BundlesEndWithTheirEffectsAndAreForgotten) {
  const Static<Ptr<DisplayObject>> handle;
  EffectBundleParams burning{.position = Vec3{}, .direction = Vec3{0, 0, 1}, .matrix = Matrix::Identity()};
  for (int i = 0; i < 16; ++i) {
    EffectBundleCreateInto(i, burning, *handle);
    ASSERT_TRUE(*handle) << i;
    if (i == 0) {
      RunFrames(100);
      EXPECT_TRUE(*handle) << "as long as it is fed";
      burning.flags = kBundleHolds;
    }
    ObjectSetParams(*handle, burning);
    RunFrames(200);
    EXPECT_FALSE(*handle) << i;
  }

  EffectBundleCreateInto(1, burning, *handle);
  EXPECT_EQ(ParticleCount(), 28) << "a fire, three sparks that fly on, and twice twelve to all sides";
  ObjectRelease(*handle);
  RunFrames(1);
  EXPECT_EQ(ParticleCount(), 0);

  // One that its owner has released already leaves the handle to the next one.
  EffectBundleCreateInto(0, burning, *handle);
  ObjectRelease(*handle);
  EffectBundleCreateInto(0, burning, *handle);
  RunFrames(1);
  EXPECT_TRUE(*handle);

  ViewSetLookAt({0, 0, -10}, {0, 0, -20}, 0);
  RunFrames(2);
  EXPECT_FALSE(*handle) << "behind the camera";
}

}  // namespace
}  // namespace title
