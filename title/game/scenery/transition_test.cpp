/*
 * Takes the scenery through whole changes, frame by frame, and checks the parts of a set and the
 * fading of its layers. A change goes in a fixed order: hold, wait until the scene is hidden,
 * queue the next set, wait until it is ready, let go. The fixture sets up the pools that parts
 * draw on and checks at the end that all chains are back. Several bank numbers share one file, so
 * a test can tell by the number whose bank is in use.
 */
#include <gmock/gmock.h>

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/chain_kinds.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/left_behind_test_util.h"
#include "title/engine/effects/point_chains.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/game/scenery/motion_tables.h"
#include "title/game/scenery/part_kinds.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/scenery/stage_objects_test_util.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int kFlareBank = 21, kOldBank = 3, kNewBank = 4, kSkyBank = 0x18;
// The changes here use set 39, the one that Begin takes for a result without an end sequence.
constexpr int32_t kPlainSet = 4, kNextSet = 24, kClouds = 39;
constexpr StageObjSetParams kGrid{
    .cellWidth = 60, .cellDepth = 100, .columns = 3, .rows = 3, .activeColumns = 3, .activeRows = 3};

Static<PointChainKind> cloud;

class SceneryChangeTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    GameStateReset();
    bank_.emplace(kFlareBank, std::vector<SquareBank::Square>(38));
    for (const int bank : {kOldBank, kNewBank}) resourceBankNames[bank] = +resourceBankNames[kFlareBank];
    *cloud = {.step = 10, .largest = {5, 5}, .smallest = {5, 5}, .level = 1, .points = 3, .pictures = 1};
    // Both kinds lead to the same description, and CountChains takes its chains from kind 4.
    pointChainKinds[4] = pointChainKinds[5] = &*cloud;
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TimeScaleCreateTask();
    PointChainPoolAlloc();
    ObjectManagerCreateTask(0);
    TaskRunFrame();
  }
  void TearDown() override {
    // The task ends before the pools are freed, since its parts still hold chains from them.
    TaskKill(TaskFindById(TaskId::StageObjects));
    TaskRunFrame();
    EXPECT_EQ(CountChains(), 800);
    PointChainPoolFree();
    GeomStreamBlocksFree();
    bank_.reset();
    SceneTest::TearDown();
  }

  static void RunFrames(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
  static const StageObjSetSlot& Clouds() {
    return TaskFindWork<StageObjMgrWork>(TaskId::StageObjects)->slots[kTransitionSet];
  }
  /// How many more there is room for.
  static int CountChains() {
    // Takes chains until the pool has none left and then gives them all back. It runs a frame too,
    // so it doesn't belong where frames are counted.
    std::vector<Ptr<DisplayObject>> chains;
    while (DisplayObject* const chain = PointChainCreate(4, kNoObjectList, {})) chains.push_back(chain);
    const int count = int(chains.size());
    for (Ptr<DisplayObject>& chain : chains) PointChainDestroy(chain);
    TaskRunFrame();
    return count;
  }
  static size_t CountSkies() {
    // Fills the queue anew without drawing a picture, so draws of an earlier frame don't count.
    RenderQueueReset();
    TaskDrawFrame();
    return QueuedDraws(kSceneSky, kDefaultDrawLayer).size();
  }

  std::optional<SquareBank> bank_;
};

// Changes to the next set and back again, the first time slowly and the second time with a cut.
// The second change also shows that the first left nothing behind that gets in its way.
TEST_F(SceneryChangeTest, CloudsHideHowOneSetTakesThePlaceOfAnother) {
  for (const int32_t set : {kNextSet, kClouds}) stageObjSetParams[set] = kGrid;
  stageObjSets[kNextSet] = {.parameters = kNextSet, .banks = {kNewBank, kNoBank, kNoBank}};
  stageObjSets[kClouds] = {.parameters = -2, .banks = {kNoBank, kNoBank, kNoBank}};
  const StageObjPartEmitter emitter{{0, 5, 0}, {0, 1, 0}, {1, 0, 0}};
  const StageObjPartEntry smoke{kPartSmokes, 1, &emitter};
  // Gives the sets smoke, so objects come and go with them and a leak would show in FreeObjects.
  cellList5Parts[0] = {1, &smoke};
  resourceBankNames[kSkyBank] = +resourceBankNames[kFlareBank];
  ASSERT_TRUE(ResourceBankLoadNow(kSkyBank));
  std::ranges::fill(modelMotions, ModelMotion{.model = kNoModel, .flags = kMotionFollowsPlayer, .fastest = 1});
  StartPlainSet(kGrid, kOldBank);
  TaskRunFrame();
  EXPECT_EQ(CountSkies(), 1u);
  // Counted while one set runs, as is the case again at the end.
  const int room = FreeObjects();
  constexpr uint32_t kSkyColor = 0x123456;
  const struct {
    int32_t from, to;
    int oldBank, newBank;
    bool cuts;
  } changes[] = {{kPlainSet, kNextSet, kOldBank, kNewBank, false}, {kNextSet, kPlainSet, kNewBank, kOldBank, true}};
  for (const auto& [from, to, oldBank, newBank, cuts] : changes) {
    // A colour that can be recognised later in the clouds, after this set has gone.
    CurrentSet().fades[0].clearColor = kSkyColor;
    StageObjSetTransitionControl(true, false);
    int frames = 0;
    // `level` holds the value of the frame before, so the clouds may never thin out on the way.
    // The limit of 1000 keeps a change that doesn't end from hanging the test.
    for (float level = 0; !StageObjValueIsDefault() && frames < 1000; ++frames, level = Clouds().level) {
      ASSERT_EQ(CurrentSet().number, from) << "it stays until the clouds hide it";
      TaskRunFrame();
      ASSERT_GE(Clouds().level, level);
    }
    // 360 frames of rising, with room for the frame of Begin and for rounding in the sum.
    EXPECT_NEAR(frames, 6 * 60, 3);
    TaskRunFrame();
    EXPECT_FALSE(CurrentSet().flags & kSetRunning);
    EXPECT_FALSE(ResourceBankInUse(oldBank));
    EXPECT_EQ(Clouds().fades[0].clearColor, kSkyColor) << "the sky stays";

    StageObjQueueNextSet(to, true);
    // Though the set is ready well within these frames, the hold keeps it from being shown.
    RunFrames(10);
    EXPECT_TRUE(StageObjGetStatusByte());
    EXPECT_EQ(StageObjGetActiveSetId(), GameStateGetStage()) << "it waits until it is called";
    StageObjSetTransitionControl(false, cuts);
    // One frame is enough: Wait swaps in the same step in which it finds the hold gone.
    TaskRunFrame();
    EXPECT_EQ(StageObjGetActiveSetId(), to);
    EXPECT_TRUE(ResourceBankInUse(newBank));
    EXPECT_TRUE(Clouds().flags & kSetRunning);
    // Half a second is 30 frames, and one more allows for rounding. After a cut the clouds go in
    // the next frame.
    RunFrames(cuts ? 1 : 31);
    EXPECT_FALSE(Clouds().flags & kSetRunning);
  }
  RunFrames(2);
  EXPECT_EQ(CountSkies(), 1u);
  EXPECT_EQ(FreeObjects(), room);
  // The test loaded this bank itself, so no set gives it back.
  ResourceBankUnref(kSkyBank);
}

TEST_F(SceneryChangeTest, PartsAreFedByTheirClockAndEndWithTheirSet) {
  const StageObjPartEmitter emitter{{0, 5, 0}, {0, 1, 0}, {1, 0, 0}};
  const StageObjGroupLight lights[] = {{.mode = kGroupGrows}, {.mode = kGroupGrows, .start = 10}};
  const StageObjPartEntry entries[] = {{kPartSmokes, 1, &emitter}, {kPartGroup, 2, lights}};
  const StageObjPartList parts{2, entries};
  StartPlainSet(kGrid);
  StageObjRecord& record = CurrentSet().records[1][1];
  // Set before the first frame, whose update makes the objects from the list.
  record.parts = &parts;
  TaskRunFrame();
  // Part objects stand in the order of the entries, so the smoke is the first.
  const auto* const smoke = static_cast<const Effect*>(record.partObjects[0].get());
  ASSERT_TRUE(smoke);
  const auto& particles = smoke->Slot().particles;
  const size_t risen = particles.size();
  EXPECT_EQ(risen, 4u) << "it has burnt for a while";
  EXPECT_GT(particles.front()->position.x, 25) << "the wind has blown it away";
  // The oldest particle is in front and has had the longest time to rise.
  EXPECT_GT(particles.front()->position.y, particles.back()->position.y + 10);
  RunFrames(40);
  // Forty frames bring four more, one in ten.
  EXPECT_EQ(particles.size(), risen + 4);

  // The second light is 10 behind the first. When it is full after 30, the first is 10 past its
  // peak, at 1 - 10 / 30.
  EXPECT_NEAR(record.groupScales[0], 20 / 30.f, 0.01f) << "it has grown, and shrinks again";
  EXPECT_NEAR(record.groupScales[1], 1, 0.01f) << "it began later";
  StageObjStopSet();
  // The parts end with this frame, and their particles with them.
  TaskRunFrame();
  EXPECT_EQ(ParticleCount(), 0);
}

TEST_F(SceneryChangeTest, LayersFadeNearAndFar) {
  constexpr int32_t kFadingSet = 11;
  for (auto& row : fadeRampCells) {
    // Each cell has the first model of the bank in its layer, so no row reads 0 for want of a
    // model.
    for (StageObjFadedCell& cell : row) cell.layerModel = kFlareBank << 16;
  }
  stageObjSets[kFadingSet] = {.parameters = kFadingSet, .banks = {kNoBank, kNoBank, kNoBank}};
  stageObjSetParams[kFadingSet] = {
      .cellWidth = 100, .cellDepth = 1300, .columns = 1, .rows = 8, .activeColumns = 1, .activeRows = 8};
  // Done by hand, because StartPlainSet would take set 4.
  GameStateSetStage(kFadingSet);
  StageObjMgrCreate(0);
  RunFrames(2);
  std::vector<float> levels;
  for (int row = 0; row < 8; ++row) levels.push_back(CurrentSet().records[0][row].layerFades[1]);
  // Row 5 lies 5 * 1300 = 6500 beyond the first and is half faded; at 7800 the next one is gone.
  // The nearest row is hidden as well.
  EXPECT_THAT(levels, testing::Pointwise(testing::FloatNear(0.01f), {0.f, 1.f, 1.f, 1.f, 1.f, 0.5f, 0.f, 0.f}));
}

}  // namespace
}  // namespace title
