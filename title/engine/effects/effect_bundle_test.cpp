#include "title/engine/effects/effect_bundle.h"

#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/spawn_test_util.h"

namespace title {
namespace {

using EffectBundleTest = SpawnTest;

TEST_F(EffectBundleTest, EndsWithItsEffectsAndIsForgotten) {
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
