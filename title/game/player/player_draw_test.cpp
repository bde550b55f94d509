/*
 * Draws a player's record through the sprite layers and reads single pixels back to see what the
 * display shows. The fixture fills the sprite banks with white pictures, so that what is drawn
 * stands out from the black of a cleared screen. Each test changes `player_`, calls DrawPlayer and
 * probes the places where something should or should not appear.
 */
#include <gtest/gtest.h>

#include "sample/writers/data_block_writer.h"
#include "sample/writers/image_bank_writer.h"
#include "title/engine/core/display.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

const Static<char[8]> bankName;

/// All pictures are white, 4 pixels wide and high.
class PlayerDrawTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    RenderPassesSetup();
    std::strcpy(bankName, "white");
    for (const int bank : {2, 3, 7}) imageBankNames[bank] = &bankName[0];
    // 4 x 4 pixels of 4 bytes make the 64 bytes of 0xFF. The 992 entries below are all this same
    // square, so it does not matter which of them a sprite asks for.
    const sample::TextureImage white{{{4, 4, std::string(64, '\xFF')}}};
    files_.Write("data/white.bin", sample::MakeImageBank({white}, std::vector<sample::Picture>(992, {0, 0, 0, 4, 4})));
    files_.Write("data/draw2d.bin", sample::MakeIndexedBlock({{"logo", 0x20007}}, true));
    WriteSpriteBanks(files_);
    Draw2DStartUp();
    while (!Draw2DIsReady()) FileLoaderTick();
    GfxMatrixMode(kGfxProjection);
    GfxOrtho2D(0, DisplayGetWidth(), DisplayGetHeight(), 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);

    PlayerRecordsInit(0);
    player_.flags = kPlayerLocal | kPlayerControls;
    player_.stock = 1;
    player_.shield = player_.shieldMax = player_.displayedShield = 100;
    // This is kEdgeNone: no edge lights up until a test picks one.
    player_.shakeKind = -1;
  }
  void TearDown() override {
    Draw2DShutdown();
    RenderPassesTeardown();
  }

  void DrawPlayer() {
    GfxClear(kGfxColor);
    PlayerDrawRecord(player_);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    // A test draws several times, so the next frame is begun here, ready for the next call.
    Draw2DFrameBegin();
  }

  const GameFiles files_;
  PlayerRecord& player_ = PlayerCurrent();
};

TEST_F(PlayerDrawTest, TheEdgeWhereHeWasHitGlowsRed) {
  const struct {
    int32_t kind;
    bool left, right, top, bottom;
  } cases[] = {
      {-1, false, false, false, false}, {2, false, true, false, false}, {6, true, false, false, false},
      {8, true, true, true, true},      {9, false, false, false, true},
  };
  // Full strength, because the probes compare with exactly kRed and a fainter edge would not
  // match.
  player_.shakeScale = 1;
  for (const auto& [kind, left, right, top, bottom] : cases) {
    player_.shakeKind = kind;
    DrawPlayer();
    EXPECT_EQ(Pixel(1, 300) == kRed, left) << kind;
    EXPECT_EQ(Pixel(1278, 300) == kRed, right) << kind;
    EXPECT_EQ(Pixel(640, 1) == kRed, top) << kind;
    EXPECT_EQ(Pixel(640, 718) == kRed, bottom) << kind;
    EXPECT_EQ(Pixel(640, 360), kBlack) << kind;
  }
}

TEST_F(PlayerDrawTest, CountsTheAircraftThatAreLeft) {
  // `stock` includes the aircraft that flies, so 3 gives two icons. At 9 there is one icon and a
  // number, which the third probe reports as '#'.
  const auto icons = [&](int32_t stock) {
    player_.stock = stock;
    DrawPlayer();
    std::string seen;
    for (const int x : {187, 231}) seen += Pixel(x, 615) != kBlack ? 'x' : ' ';
    return seen + (Pixel(256, 618) != kBlack ? "#" : "");
  };
  EXPECT_EQ(icons(0), "  ");
  EXPECT_EQ(icons(1), "  ");
  EXPECT_EQ(icons(2), "x ");
  EXPECT_EQ(icons(3), "xx");
  EXPECT_EQ(icons(9), "x #") << "one, and their number";
  player_.hudDrawThreshold = 1;
  EXPECT_EQ(icons(3), "  ");
}

}  // namespace
}  // namespace title
