/*
 * Runs 2D drawing from loading to pixels, with small files written for each test. The fixture
 * starts the system, ticks the file loader until everything is there and sets up a projection in
 * pixels. The tests then queue elements, let DrawFrame draw them and compare pixels of the screen.
 * They cover names, full screen shapes, targets, numbers and fading.
 */
#include "title/engine/sprites/draw2d_system.h"

#include <map>

#include "sample/writers/data_block_writer.h"
#include "sample/writers/image_bank_writer.h"
#include "sample/writers/sprite_writer.h"
#include "title/engine/core/display.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/sprite_test_util.h"

namespace title {
namespace {

const Static<char[8]> bankName;

/// Started, with a file for all banks that has one white texture.
class Draw2DSystemTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    RenderPassesSetup();
    std::strcpy(bankName, "white");
    for (int bank : {2, 3, 7}) imageBankNames[bank] = &bankName[0];
    // White, so that each element shows exactly its own color: 16 * 4 pixels of 4 bytes make the
    // 256.
    const sample::TextureImage white{{{16, 4, std::string(256, '\xFF')}}};
    std::vector<sample::Picture> pictures(992, {0, 0, 0, 4, 4});
    // Widths from 1 to 10 tell the digits apart on the screen, and even a 0 can be seen.
    for (int digit = 0; digit < 10; ++digit) pictures[digit].width = float(digit + 1);
    files_.Write("data/white.bin", sample::MakeImageBank({white}, pictures));
    files_.Write("data/draw2d.bin", sample::MakeIndexedBlock({{"logo", 0x20007}}, true));
    WriteSpriteBanks(files_);
    Draw2DStartUp();
    // Nothing is loaded before the file loader's first tick.
    EXPECT_FALSE(Draw2DIsReady());
    while (!Draw2DIsReady()) FileLoaderTick();

    GfxMatrixMode(kGfxProjection);
    // The bottom is the display's height and the top is 0, so y grows downwards as in the
    // elements' positions.
    GfxOrtho2D(0, DisplayGetWidth(), DisplayGetHeight(), 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
  }
  void TearDown() override {
    FileLoaderExit();
    Draw2DShutdown();
    RenderPassesTeardown();
  }

  // Draws only what lies over the scene, so elements in layer 0 wouldn't show. The new frame then
  // empties the layers for the next check.
  void DrawFrame() {
    GfxClear(kGfxColor);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    Draw2DFrameBegin();
  }

  GameFiles files_;
};

TEST_F(Draw2DSystemTest, FindsPicturesByName) {
  EXPECT_EQ(Draw2DDataFind("logo"), 0x20007);
  // The start of a name isn't enough to find it.
  EXPECT_EQ(Draw2DDataFind("log"), -1);

  constexpr int32_t kOld = 0x20001;
  WriteSpriteBanks(files_, sample::MakeSpriteBank(
                               {{.animations = {{.images = {kOld, kOld, kOld}, .imageNames = {"logo", "log"}}}}}));
  SpriteBankLoad(0);
  while (SpriteBankIsLoading(0)) FileLoaderTick();
  const SpriteImage* const images = SpriteBankGetLayout(0)->imageSets->images;
  EXPECT_EQ(images[0].id, 0x20007) << "it had another number when the sprites were made";
  // One has a name that isn't in the file and the other has none, so both keep their ids.
  for (const int i : {1, 2}) EXPECT_EQ(images[i].id, kOld);
  SpriteBankRelease(0);
}

TEST_F(Draw2DSystemTest, CoversTheScreen) {
  Draw2DFullScreen(kRed, 4);
  DrawFrame();
  EXPECT_EQ(Pixel(0, 0), kRed);
  EXPECT_EQ(Pixel(1279, 719), kRed);

  Draw2DLetterbox(kGreen, 0.5f);
  DrawFrame();
  // The bars are 45 high: rows 0 to 44, and from 720 - 45 = 675 on.
  EXPECT_EQ(Pixel(640, 44), kGreen);
  EXPECT_EQ(Pixel(640, 45), kBlack);
  EXPECT_EQ(Pixel(640, 674), kBlack);
  EXPECT_EQ(Pixel(640, 675), kGreen);
}

TEST_F(Draw2DSystemTest, DrawsToPicturesOfItsOwn) {
  const auto fill = [](uint32_t color, uint32_t target, float layer) {
    // The picture is 10 by 4 texels, so a scale of 200 makes it 2000 by 800 and covers the whole
    // screen.
    Draw2D({.image = 0x20009, .color = color, .scale = {200, 200}, .layer = layer, .target = target});
  };
  const auto show = [](int target, const Vec3& position, float layer) {
    Draw2DAttr attr{.position = position, .scale = {10, 10}, .flags = kDraw2DWidth | kDraw2DHeight, .layer = layer};
    Draw2DAttrSetImage(attr, Draw2DGetTargetRecord(target));
    Draw2D(attr);
  };
  fill(kGreen, 0, 1);
  fill(kRed, 1, 2);
  fill(kBlue, 2, 3);
  show(1, {0, 0, 0}, 4);
  show(2, {20, 0, 0}, 4);
  fill(0x00FFFFFF, 1, 5);  // clears it
  show(1, {40, 0, 0}, 6);
  DrawFrame();
  // The screen was left for target 1 once more after this was drawn, so it must have been captured
  // and drawn back.
  EXPECT_EQ(Pixel(5, 5), kRed);
  // The green from before the first switch has to survive between the two pictures.
  EXPECT_EQ(Pixel(15, 5), kGreen);
  EXPECT_EQ(Pixel(25, 5), kBlue);
  // The emptied picture has alpha 0 everywhere, so the green below it shows through.
  EXPECT_EQ(Pixel(45, 5), kGreen);
  EXPECT_EQ(Draw2DGetTargetRecord(-5), Draw2DGetTargetRecord(1));
  EXPECT_EQ(Draw2DGetTargetRecord(9), Draw2DGetTargetRecord(2));
}

TEST_F(Draw2DSystemTest, DrawsNumbers) {
  using Digits = std::map<int, int>;  // by their places
  // Each digit is as wide as its value and one pixel more.
  const auto drawn = [this] {
    DrawFrame();
    const std::vector<uint32_t> row = Pixels(0, 0, 300, 1);
    Digits digits;
    for (int x = 0; x < 300; ++x) {
      const int start = x;
      while (row[x] != kBlack) ++x;
      // A run of lit pixels is one digit, and its length less one is the value. This needs a black
      // pixel between neighbors, so the spacing must exceed the width of the digits.
      if (x > start) digits[start] = x - start - 1;
    }
    return digits;
  };
  // In the second case 2 lies at 100, 1 at 84, and the sign takes the next place unseen, as the
  // slash does in the third. The centered ones start at 100 - 4 * 11 / 2 = 78, whichever way they
  // run.
  const struct {
    const char* format;
    int value, spacing;
    Digits digits;
  } cases[] = {
      {nullptr, 702, 20, {{100, 7}, {120, 0}, {140, 2}}},
      {"%d", -12, -16, {{100, 2}, {84, 1}}},
      {"%04d/", 31, 12, {{100, 0}, {112, 0}, {124, 3}, {136, 1}}},
      {"\2%d", 1234, 11, {{78, 1}, {89, 2}, {100, 3}, {111, 4}}},
      {"\2%d", 1234, -11, {{78, 4}, {67, 3}, {56, 2}, {45, 1}}},
  };
  u32 images[10];
  for (int digit = 0; digit < 10; ++digit) images[digit] = 0x20000 + digit;
  for (const auto& [format, value, spacing, digits] : cases) {
    Draw2DAttr attr{.position = {100, 0}};
    Draw2DNumber(attr, value, format, spacing, images);
    EXPECT_EQ(drawn(), digits) << value << " as " << (format ? format : "it is");
  }
}

TEST_F(Draw2DSystemTest, FadesUntilTheNextFrame) {
  // With a factor of 1, the way to a part and back must not change the byte.
  EXPECT_EQ(Draw2DScaleByte(0x80FF1234), 0x80FF1234);
  Draw2DMulGlobalFactor(0.5f);
  Draw2DMulGlobalFactor(0.5f);
  EXPECT_EQ(Draw2DGetGlobalFactor(), 0.25f);
  // 0x80 is 128, and a quarter of it is 32, or 0x20; the other three bytes stay.
  EXPECT_EQ(Draw2DScaleByte(0x80FF1234), 0x20FF1234);
  TaskSystemInit(nullptr, nullptr);
  PauseTaskCreate();
  PauseStateAllow();
  PauseRequest(PauseCommand::Pause);
  // The requested pause has to take hold before the next frame begins.
  TaskRunFrame();
  Draw2DFrameBegin();
  EXPECT_EQ(Draw2DGetGlobalFactor(), 0.25f) << "what is behind a pause stays as it is";
  PauseStateClear();
  Draw2DFrameBegin();
  EXPECT_EQ(Draw2DGetGlobalFactor(), 1);
}

}  // namespace
}  // namespace title
