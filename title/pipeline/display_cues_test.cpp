/*
 * Draws the cues with plain white pictures and reads pixels back, so that place, width and
 * brightness can be checked without real art. The fixture loads the bank, brings the game to the
 * title mode and only then creates the cue task. Each test then runs whole frames and compares
 * what is on the screen.
 */
#include "title/pipeline/display_cues.h"

#include <cstring>

#include "sample/image_bank_writer.h"
#include "title/core/credits.h"
#include "title/core/file_loader.h"
#include "title/player/player.h"
#include "title/player/player_record.h"
#include "title/render/render_test_util.h"
#include "title/tasks/display.h"
#include "title/tasks/game_record.h"
#include "title/tasks/game_state_record.h"
#include "title/tasks/mode_controller.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/screen_data_test_util.h"
#include "title/tasks/task_manager.h"
#include "title/transform/draw2d_layers.h"
#include "title/transform/image_bank.h"

namespace title {
namespace {

const Static<char[8]> bankName;

/// All pictures are white, 22 pixels wide and 8 high; those of digits are 13 wide.
class DisplayCuesTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    std::strcpy(bankName, "white");
    imageBankNames[2] = &bankName[0];
    std::vector<sample::Picture> pictures(730, {0, 0, 0, 22, 8});
    // 0x2C0 is 704, so the digits are pictures 704 to 713 of the 730. Their other width tells them
    // apart from messages.
    for (int digit = 0; digit < 10; ++digit) pictures[0x2C0 + digit].width = 13;
    // One texture of 32 by 8 pixels with four bytes each, all 0xFF: opaque white, large enough for
    // a picture of 22 by 8.
    files_.Write("data/white.bin", sample::MakeImageBank({{{{32, 8, std::string(32 * 8 * 4, '\xFF')}}}}, pictures));
    ImageBankLoad(2);
    while (ImageBankGetState(2)) FileLoaderTick();

    GameRecordReset();
    TaskSystemInit(nullptr, nullptr);
    modeTable[kFlowStart].enter = Fn<void()>::At(ImageFunction::AddressOfName("ModeStateRelay5"));
    EnterMode(kFlowTitle);
    DisplayCueTaskCreate();

    GfxMatrixMode(kGfxProjection);
    // Top and bottom are swapped so that y grows downward, as in the positions that the tests
    // check.
    GfxOrtho2D(0, DisplayGetWidth(), DisplayGetHeight(), 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
  }
  void TearDown() override { ImageBankRelease(2); }

  static void EnterMode(FlowMode mode) {
    ModeTaskCreate();
    // Modes change over several frames and may wait for files, so both the tasks and the loader
    // have to run until the mode is reached.
    while (FlowGetMode() != mode) {
      TaskRunFrame();
      FileLoaderTick();
    }
  }
  void RunFrame() {
    TaskRunFrame();
    GfxClear(kGfxColor);
    // Layers are emptied before the tasks draw into them and shown afterwards; otherwise the last
    // frame's cues would still be there.
    Draw2DLayersReset();
    TaskDrawFrame();
    Draw2DDrawLayers(Draw2DStage::OverScene);
  }

  ScreenData files_;
};

TEST_F(DisplayCuesTest, CallToPressStartPulses) {
  for (int frame = 1; frame < 50; ++frame) {
    RunFrame();
    // One pulse takes 45 frames: black at frame 45, almost full at 22, and at 15 the sine of 60
    // degrees gives 220.
    const int brightness = int(255 * std::abs(std::sin(frame * std::numbers::pi / 45)));
    EXPECT_NEAR(Pixel(640, 624) & 0xFF, brightness, 1) << frame;
  }
  // Moves the call from (640, 624) to (740, 574). The frames from here on are 50 to 52, away from
  // the black point at 45.
  DisplayCueSetOffset({100, -50});
  RunFrame();
  EXPECT_EQ(Pixel(640, 624), kBlack);
  EXPECT_NE(Pixel(740, 574), kBlack);
  // Hides the call for a single frame: the next one shows it again without another call.
  DisplayCueSetFlags(kHideCall);
  RunFrame();
  EXPECT_EQ(Pixel(640, 624), kBlack);
  RunFrame();
  EXPECT_NE(Pixel(640, 624), kBlack);
}

TEST_F(DisplayCuesTest, ContinueShowsTheCredits) {
  modeTable[kFlowTitle].enter = Fn<void()>::At(ImageFunction::AddressOfName("ModeState5"));
  PlayersStartGame();
  ASSERT_TRUE(CreditTake(CreditUse::StartGame));
  EnterMode(kFlowPlay);
  // Sets the state of a downed player by hand instead of playing until it happens.
  PlayerCurrent().statusBits |= kStatusDown;
  gameState.step = kStepContinue;
  PlayersSetContinueHold(true);
  const auto whiteColumns = [this](int y) {
    std::vector<int> edges;  // where white begins and ends
    const std::vector<uint32_t> row = Pixels(600, y, 100, 1);
    for (int x = 1; x < 100; ++x) {
      // An edge is a column whose colour differs from the one before, so a picture gives its first
      // column and the first one behind it.
      if (row[x] != row[x - 1]) edges.push_back(600 + x);
    }
    return edges;
  };
  RunFrame();
  ASSERT_TRUE(OptModeIsTwo(CreditUse::Continue));
  // 613 to 635 is a message's 22 pixels, 657 to 670 a digit's 13.
  EXPECT_THAT(whiteColumns(652), testing::ElementsAre(613, 635, 657, 670));  // the picture and a digit
  EXPECT_THAT(whiteColumns(612), testing::IsEmpty());

  while (CreditTake(CreditUse::Continue)) continue;
  // The message may be black in its pulse, so up to 45 frames are tried until it shows.
  for (int frame = 0; frame < 45 && whiteColumns(612).empty(); ++frame) RunFrame();  // it pulses
  EXPECT_THAT(whiteColumns(612), testing::ElementsAre(629, 651)) << "no credits";
}

}  // namespace
}  // namespace title
