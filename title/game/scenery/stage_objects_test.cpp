/*
 * Runs the task of the stage objects on small sets and checks what they show, leave out, load and
 * put back. Each test begins with StartPlainSet, which fills the table rows of set 4 and creates
 * the task. It then changes the slot that CurrentSet returns and lets TaskRunFrame do the update
 * before it looks at a picture, a record or a bank. The fixture holds a bank of three coloured
 * squares, so a pixel tells which model stands at a place.
 */
#include "title/game/scenery/stage_objects.h"

#include <random>

#include "runtime/console/system_ui.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/world/projection.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/scenery/stage_objects_test_util.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int kBank = 1, kOtherBank = 2;
constexpr int32_t kInserted = 24, kThird = 27;
// Places in the bank, used as the low half of a model number: kBank << 16 | kGreenSquare is
// 0x10001.
enum Square { kRedSquare, kGreenSquare, kBlueSquare };

class StageObjectsTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    GameStateReset();
    bank_.emplace(kBank, std::vector<SquareBank::Square>{{{1, 0, 0, 1}}, {{0, 1, 0, 1}}, {{0, 0, 1, 1}}});
    // Both numbers lead to the same file, so a set can load and drop kOtherBank while the fixture
    // keeps its own.
    resourceBankNames[kOtherBank] = +resourceBankNames[kBank];
    cellList5Grid[0] = 0;
    // Cell 0 has no model, so a picture shows just what a test puts into the records.
    cellList5Cells[0] = {{}, kNoModel};
  }
  void TearDown() override {
    // The set must have let go of its bank before the fixture's own goes; the frame after the kill
    // gives it the chance.
    TaskKill(TaskFindById(TaskId::StageObjects));
    TaskRunFrame();
    EXPECT_FALSE(ResourceBankInUse(kOtherBank));
    bank_.reset();
    SceneTest::TearDown();
  }

  /// What is seen there, without alpha.
  uint32_t ColorAt(const Vec3& place) {
    // Projects with the current view, which must still be the one that the picture was drawn with.
    const Vec3 point = ViewProjectToScreen(place).point;
    return Pixel(ToInt(point.x), ToInt(point.y)) & 0xFFFFFF;
  }
  void Draw(int scene = kSceneMain) {
    // Without this, squares of the picture before would remain, and an empty place would not read
    // 0.
    GfxClear(kGfxColor | kGfxDepth);
    GfxMatrixMode(kGfxModelView);
    DrawFrame(TaskDrawFrame, scene);
  }

  // Optional, because it can only be made after SceneTest::SetUp and must be gone before
  // SceneTest::TearDown.
  std::optional<SquareBank> bank_;
};

// With the player in column 1, the three columns stand at x -6, 0 and 6, and row 1 at z -10.
TEST_F(StageObjectsTest, ShowModelsAndWhatWaterMirrorsOfThem) {
  StartPlainSet({.cellWidth = 6,
                 .cellDepth = 10,
                 .columns = 3,
                 .rows = 2,
                 .activeColumns = 3,
                 .activeRows = 2,
                 .playerColumn = 1,
                 .speed = 1},
                kOtherBank);
  StageObjSetSlot& slot = CurrentSet();
  for (int i = 0; i < 3; ++i) {
    slot.records[i][1].model = kBank << 16 | i;
    // The second models are moved on by one, so that the mirrored picture differs at each place:
    // column 2 has blue, and (2 + 1) % 3 = 0, red, in the mirror.
    slot.records[i][1].secondModel = kBank << 16 | (i + 1) % 3;
  }
  // Only the middle record has a model in this layer, 4 above the ground; the place above the left
  // one must stay empty.
  slot.records[1][1].layerModels[2] = kBank << 16 | kRedSquare;
  slot.layers[2] = {.offset = {0, 4, 0}, .columns = 2, .rows = 2};
  TaskRunFrame();

  const Vec3 left{-6, 0, -10}, middle{0, 0, -10}, right{6, 0, -10}, above{0, 4, -10};
  Draw();
  EXPECT_EQ(ColorAt(left), 0xFF0000u);
  EXPECT_EQ(ColorAt(middle), 0x00FF00u);
  EXPECT_EQ(ColorAt(right), 0x0000FFu);
  EXPECT_EQ(ColorAt(above), 0xFF0000u);
  EXPECT_EQ(ColorAt(left + Vec3{0, 4, 0}), 0u);
  Draw(kSceneMirrored);
  EXPECT_EQ(ColorAt(left), 0x00FF00u);
  EXPECT_EQ(ColorAt(right), 0xFF0000u);
  EXPECT_EQ(ColorAt(above), 0u);

  // 6 is one cell width at speed 1, so the columns move by exactly one: blue comes to the middle,
  // green to the left, and red wraps round to the right.
  GameStateSetAnchor({6, 0, 0});
  TaskRunFrame();  // the set scrolls, and the right one stands before the player
  Draw();
  EXPECT_EQ(ColorAt(middle), 0x0000FFu);
  EXPECT_EQ(ColorAt(left), 0x00FF00u);
  EXPECT_EQ(ColorAt(right), 0xFF0000u) << "the left one has come back";
  StageObjStopSet();
  Draw();
  EXPECT_EQ(ColorAt(middle), 0u);
}

// Compares the choice of visible cells with a plain projection of their ground. Cells that are
// drawn without need are allowed; a cell that is left out though a point of it is in the picture
// is not.
TEST_F(StageObjectsTest, EveryCellWithGroundInThePictureIsDrawn) {
  StartPlainSet({.cellWidth = 120,
                 .cellDepth = 100,
                 .columns = 15,
                 .rows = 12,
                 .activeColumns = 15,
                 .activeRows = 12,
                 .playerColumn = 7,
                 .playerRow = 3});
  // The default seed gives the same pictures in each run, so a failure can be repeated by its
  // number.
  std::mt19937 random;
  const auto between = [&random](float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(random);
  };
  int shown = 0, leftOut = 0;
  for (int picture = 0; picture < 60; ++picture) {
    const Vec3 eye{between(-60, 60), between(5, 250), between(-60, 60)};
    ViewSetLookAt(eye, eye + Vec3{between(-80, 80), between(-40, 10), -100}, between(-0.6f, 0.6f));
    ViewSetClipRange(1, between(300, 1500));
    TaskRunFrame();
    Draw();
    const glm::mat4 toClip = ToGlm(ViewCurrent().projMatrix) * ToGlm(ViewCurrent().viewMatrix);
    ForEachRecord(CurrentSet(), 15, 12, [&](const StageObjRecord& record, int32_t column, int32_t row) {
      ++(record.isVisible ? shown : leftOut);
      if (record.isVisible) return;
      // 17 by 17 points cover the cell of 120 by 100 from edge to edge around its middle.
      for (float x = -60; x <= 60; x += 7.5f) {
        for (float z = -50; z <= 50; z += 6.25f) {
          const glm::vec4 point = toClip * glm::vec4(ToGlm(record.matrix.Translation()) + glm::vec3(x, 0, z), 1);
          // Inside the clip volume x and y lie between -w and w, and z between 0 and w. With w at
          // 0 or below the point is behind the eye.
          const bool isSeen = point.w > 0 && std::abs(point.x) < point.w && std::abs(point.y) < point.w &&
                              point.z > 0 && point.z < point.w;
          ASSERT_FALSE(isSeen) << "picture " << picture << ", column " << column << ", row " << row;
        }
      }
    });
  }
  // Of 60 * 180 = 10800 cells, enough must fall on either side; otherwise drawing all of them, or
  // none, would pass.
  EXPECT_GT(shown, 1000);
  EXPECT_GT(leftOut, shown / 2);
}

// The count is 1 after the first start and must still be 1 after the second, so neither further
// frames nor a new task repeat the message.
TEST_F(StageObjectsTest, ThePlayerReadsOnceThatTheirFilesAreMissing) {
  int messages = 0;
  console::AnswerMessageBoxes([&messages](const console::MessageBox&) {
    ++messages;
    return 0;
  });
  constexpr int32_t kMissingBank = 5;
  for (int start = 0; start < 2; ++start) {
    StartPlainSet({.cellWidth = 6, .cellDepth = 10, .columns = 1, .rows = 1}, kMissingBank);
    for (int frame = 0; frame < 3; ++frame) TaskRunFrame();
    EXPECT_EQ(messages, 1);
  }
  // The answer refers to the local counter and must not outlive it.
  console::AnswerMessageBoxes(nullptr);
}

TEST_F(StageObjectsTest, OnlyTheirUpdatesMoveTheCurrentSet) {
  StartPlainSet({.cellWidth = 6, .cellDepth = 10, .columns = 1, .rows = 1});
  stageObjSets[kInserted] = {.parameters = kInserted, .banks = {kNoBank, kNoBank, kNoBank}};
  const Vec3 before{1, 2, 3}, change{7, 7, 7};
  const auto afterUpdate = [&] {
    TaskRunFrame();
    return CurrentSet().translation;
  };
  CurrentSet().translation = before;
  // Before the first update there is nothing to go back to, so the value written from outside
  // stays and is the one that later updates restore.
  EXPECT_EQ(afterUpdate(), before) << "there was no update yet";
  CurrentSet().translation = change;
  EXPECT_EQ(afterUpdate(), before);
  StageObjStartSet(kInserted);
  CurrentSet().translation = change;
  // The inserted set has a translation of its own, still zero, and the change is undone to that.
  EXPECT_EQ(afterUpdate(), Vec3{});
  StageObjRestartSet();
  CurrentSet().translation = change;
  // The first set's translation was kept while the other one was shown.
  EXPECT_EQ(afterUpdate(), before);
}

TEST_F(StageObjectsTest, AnInsertedSetGivesWayToTheOldOne) {
  StartPlainSet({.cellWidth = 6, .cellDepth = 10, .columns = 3, .rows = 2, .activeColumns = 3, .activeRows = 2});
  // Both use the same bank, so one held for kThird by mistake would still be in use at the end of
  // the round.
  for (const int32_t set : {kInserted, kThird})
    stageObjSets[set] = {.parameters = set, .banks = {kOtherBank, kNoBank, kNoBank}};
  // The second round shows that a set can be inserted again once the first has come back.
  for (int round = 0; round < 2; ++round) {
    // Marks the record; the mark survives only if the set returns with its old records instead of
    // being filled anew.
    CurrentSet().records[2][1].model = 1000 + round;
    StageObjRestartSet();
    EXPECT_EQ(CurrentSet().records[2][1].model, 1000 + round) << "there is none to go back to";
    StageObjStartSet(kInserted);
    StageObjStartSet(kThird);
    EXPECT_EQ(CurrentSet().number, kInserted);
    EXPECT_TRUE(ResourceBankInUse(kOtherBank));
    TaskRunFrame();
    StageObjRestartSet();
    EXPECT_EQ(CurrentSet().records[2][1].model, 1000 + round);
    EXPECT_FALSE(ResourceBankInUse(kOtherBank));
  }
}

}  // namespace
}  // namespace title
