/*
 * Steps whole frames and looks at the owners' handles and the queued draws to check how long
 * attached models live, how many there can be and where they are shown. The handles lie in Static
 * memory, and a model keeps the address of its handle until it ends.
 */
#include "title/engine/effects/attached.h"

#include "title/engine/effects/effect_table.h"
#include "title/engine/effects/spawn_test_util.h"
#include "title/engine/math/math.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

using AttachedTest = SpawnTest;

TEST_F(AttachedTest, ModelsEndByThemselvesAndAreForgotten) {
  const Static<Ptr<DisplayObject>[33]> handles;
  // The second round finds room again only if each model that ran out has lowered the count.
  for (const int round : {1, 2}) {
    for (Ptr<DisplayObject>& handle : handles) {
      AttachCreateInto(0, kNoObjectList, {.lifetime = 10}, handle);
      EXPECT_EQ(!handle, &handle == &handles[32]) << "there are 32, round " << round;
    }
    // Each frame adds 1 to the age, so a lifetime of 10 is reached in the tenth update and not
    // before.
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

TEST_F(AttachedTest, SpreadsDriftsAndFades) {
  constexpr int kLayer = 31;
  const Static<Ptr<DisplayObject>> wave;
  AttachCreateInto(0, kNoObjectList, {.position = Vec3{1, 2, 3}, .lifetime = 10}, *wave);
  AttachSetMotion(*wave, {0, 0.5f, 0});
  AttachSetDrift(*wave, true);
  // The 9 counts as a direction alone, one unit per frame. Three updates make two moves, as the
  // first one is skipped: y goes 2, 2.5, 3 and z goes 3, 2, 1.
  GameStateSetAnchor({0, 0, 9});
  std::vector<Matrix> places;
  for (int frame = 0; frame < 3; ++frame) {
    TaskRunFrame();
    RenderQueueReset();
    GfxMatrixMode(kGfxModelView);  // the view has left another one
    TaskDrawFrame();
    const DrawList& draws = QueuedDraws(kSceneMain, kLayer);
    ASSERT_EQ(draws.size(), 1u);
    places.push_back(draws[0]->matrices[0]);
  }
  EXPECT_EQ(places[0].Translation(), (Vec3{1, 2, 3})) << "it is shown once as it begins";
  EXPECT_EQ(places[2].Translation(), (Vec3{1, 3, 1})) << "with the scenery";
  const AttachKind& kind = AttachStandIns()[0];
  for (int i = 0; i < 3; ++i) {
    EXPECT_NEAR(MatrixGetScale(places[i]).x, kind.scale.x + i * kind.growth.x, 1e-4f) << "frame " << i;
  }
}

}  // namespace
}  // namespace title
