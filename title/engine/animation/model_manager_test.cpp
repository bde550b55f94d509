/*
 * Runs the model manager on small sample models and compares the list of shown models with what
 * stages, requests and direct calls should have left there. A stage change takes effect when the
 * next frame runs, while ModelCreate, ModelRemove and ModelPlaceGroup show their result at once.
 * The stage and placement tables are global and point into vectors of the test, which therefore
 * have to outlive the frames that read them.
 */
#include "title/engine/animation/model_manager.h"

#include <gmock/gmock.h>

#include "title/engine/animation/model_test_util.h"

namespace title {
namespace {

using testing::ElementsAre;

class ModelManagerTest : public testing::Test {
 protected:
  void SetUp() override { TaskSystemInit(nullptr, nullptr); }
};

const sample::AnimatedNode kNode{.translation = {1, 2, 3}};

TEST_F(ModelManagerTest, ShowsWhatIsPlacedInEachStage) {
  const Vector<u32> first{1, 0}, second{1, 2, 0}, third{2, 0};
  // The tag doubles as the x position, so a model's place tells which entry it came from: tag 40
  // stands at (40, 0, 0).
  const auto place = [](uint32_t bank, PlacementKind kind, uint32_t tag) {
    return PlacementDesc{.kind = kind,
                         .model = ShownModels::Id(0, bank),
                         .tag = tag,
                         .position = {float(tag), 0, 0},
                         .group = kind == kPlacedOnRequest ? 5u : 0u};
  };
  // The empty entry at the end has the model 0, which ends the list.
  const Vector<PlacementDesc> placements{place(1, kPlacedAtStart, 10),   place(2, kPlacedHidden, 20),
                                         place(1, kPlacedOnRequest, 30), place(2, kPlacedAtStart, 40),
                                         place(2, kPlacedOnRequest, 50), {}};
  *modelPlacements = placements.data();
  const ShownModels models({{.main = {{kNode}}}});
  const auto enter = [](int32_t stage) {
    GameStateSetStage(stage);
    TaskRunFrame();
    std::vector<uint32_t> tags;
    for (const ModelInstance& model : ModelInstances()) tags.push_back(model.placement ? +model.placement->tag : 0);
    return tags;
  };
  stageModelBanks[1] = first.data();
  stageModelBanks[2] = second.data();
  stageModelBanks[3] = third.data();
  EXPECT_THAT(enter(1), ElementsAre(10));
  const uint32_t created = ModelCreate(ShownModels::Id(0));
  // Stage 2 adds bank 2 to bank 1, so 10 stays and 20 and 40 join behind the model made by hand,
  // which counts as 0. Stage 3 drops bank 1 and with it 10, but not the model made by hand.
  EXPECT_THAT(enter(2), ElementsAre(10, 0, 20, 40)) << "what was there already isn't doubled";
  EXPECT_THAT(enter(3), ElementsAre(0, 20, 40));
  EXPECT_TRUE(ModelFind(created));
  EXPECT_EQ(ModelGetPartMatrix(ModelFindByTag(40), 0)->Translation(), (Vec3{40, 0, 0}));
  EXPECT_TRUE(ModelFind(ModelFindByTag(20))->root.isHidden);
  EXPECT_FALSE(ModelFind(ModelFindByTag(40))->root.isHidden);
  EXPECT_EQ(ModelFindByTag(10), 0u);

  // No entry has group 6. Group 5 has two, and only the one from bank 2 may appear in stage 3.
  ModelPlaceGroup(6);
  EXPECT_EQ(ModelFindByTag(50), 0u);
  ModelPlaceGroup(5);
  EXPECT_TRUE(ModelFind(ModelFindByTag(50)));
  EXPECT_EQ(ModelFindByTag(30), 0u) << "the stage doesn't show its bank";

  ModelManagerCreateTask(0, false);
  EXPECT_TRUE(ModelInstances().empty()) << "a screen that shows something else than the stage";
}

TEST_F(ModelManagerTest, FindsModelsByTheirKeys) {
  const ShownModels models({{.main = {{kNode, kNode}}}, {}});
  const uint32_t first = ModelCreate(ShownModels::Id(0)), second = ModelCreate(ShownModels::Id(0));
  EXPECT_NE(first, second);
  EXPECT_EQ(ModelFind(first | 0x7F), ModelFind(first)) << "the lowest byte is free for a part";
  EXPECT_TRUE(ModelGetPartMatrix(first, 2));
  EXPECT_FALSE(ModelGetPartMatrix(first, 3));

  ModelRemove(first);
  EXPECT_FALSE(ModelFind(first));
  EXPECT_TRUE(ModelFind(second));
  // A freed key is given out again, so a key that is kept after ModelRemove can come to mean
  // another model.
  EXPECT_EQ(ModelCreate(ShownModels::Id(0)), first);

  // In turn: a number past the two models, the bank 0, a bank that isn't loaded, and the highest
  // bank.
  for (const uint32_t missing : {ShownModels::Id(2), ShownModels::Id(0, 0), ShownModels::Id(0, 2), 0xFF000000u}) {
    EXPECT_EQ(ModelCreate(missing), 0u) << std::hex << missing;
  }
  EXPECT_TRUE(ModelCreate(ShownModels::Id(1))) << "a model without nodes";
}

TEST_F(ModelManagerTest, HasRoomForSoManyModelsAndNodes) {
  const ShownModels models({{.main = {{kNode}}}, {.main = {std::vector<sample::AnimatedNode>(100, kNode)}}});
  const auto fill = [](uint32_t number) {
    size_t count = 0;
    while (ModelCreate(ShownModels::Id(number))) ++count;
    return count;
  };
  // 40 models of 100 nodes take 4000 of the 4096 nodes, and a 41st would need 4100. The 96 left
  // over hold 96 models of one node, well below the limit of 256 models. The second round shows
  // that removal from either end gives all room back.
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(fill(0), 256u);
    while (!ModelInstances().empty()) ModelRemove(ModelInstances().front().key);
    EXPECT_EQ(fill(1), 40u);
    EXPECT_EQ(fill(0), 96u);
    while (!ModelInstances().empty()) ModelRemove(ModelInstances().back().key);
  }
}

}  // namespace
}  // namespace title
