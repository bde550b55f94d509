/*
 * Plays the whole start-up load against a small set of made-up files and checks what is on screen
 * and what remains afterwards. SetUp writes the files and starts the task system, and RunFrame
 * then stands in for the title's main loop. The test runs frames until the title texture appears,
 * draws the layers to look at a pixel, and goes on until the task has ended by itself.
 */
#include "title/game/flow/system_load.h"

#include "sample/writers/animated_model_writer.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/image_bank_writer.h"
#include "sample/writers/model_bank_writer.h"
#include "sample/writers/sprite_writer.h"
#include "sample/writers/string_table_writer.h"
#include "title/engine/animation/rig_files.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/sprites/sprite_test_util.h"

namespace title {
namespace {

constexpr uint32_t kTitleTexture = 0x800A0000;
const Static<char[8]> bankName;  ///< of all banks

class SystemLoadTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    std::strcpy(bankName, "common");
    // All banks share one name, so a single set of files serves whichever bank number the task
    // asks for.
    std::ranges::fill(imageBankNames, &bankName[0]);
    std::ranges::fill(resourceBankNames, &bankName[0]);
    const sample::TextureImage white{{{4, 4, std::string(64, '\xFF')}}};
    files_.Write("data/common.bin", sample::MakeImageBank({white}, {992, {0, 0, 0, 4, 4}}));
    files_.Write("data/draw2d.bin", sample::MakeIndexedBlock({{"white", kPicturePlain}}, true));
    files_.Write("bank/common.mdl", sample::MakeModelBank({}));
    files_.Write("bank/common.tex", sample::MakeTexturePackage({}));
    files_.Write("bank/names.bin", sample::MakeIndexedBlock({}, true));
    files_.Write("data/rigs.bin", std::string(16, '\0'));
    files_.Write("data/motion.bin", std::string(16, '\0'));
    files_.Write("data/blocks.bin", sample::MakeIndexedBlock({}, true));
    files_.Write("data/models.bin", sample::MakeAnimatedModels({}));
    files_.Write("data/motions.bin", std::string(4, '\0'));
    files_.Write("data/screenfx.bin", sample::MakeTexturePackage({}));
    files_.Write("stage_placement.bin", std::string(12, '\0'));
    files_.Write("text/glyphs.dat", std::string(4, '\0'));
    files_.Write("en/text/strings.dat", sample::MakeStringTable({}));
    WriteSpriteBanks(files_, sample::MakeSpriteBank({{.end = 10}}));
    TaskSystemInit(nullptr, nullptr);
  }
  // Tasks go first, while the data they may use still exists. The Task45 files need their own call
  // because SysSharedDataRelease does not cover them.
  void TearDown() override {
    TaskDestroyAll();
    Draw2DShutdown();
    SysSharedDataRelease();
    Task45FilesRelease();
  }

  // The loader ticks before the tasks run, so a file that it finishes can be noticed in the same
  // frame.
  static void RunFrame() {
    FileLoaderTick();
    Draw2DFrameBegin();
    TaskRunFrame();
    TaskDrawFrame();
  }

  GameFiles files_;
  TestDisplay display_;
};

TEST_F(SystemLoadTest, ShowsThePictureUntilEverythingIsLoaded) {
  SysLoadTaskCreate();
  while (!ImageGetTexture(kTitleTexture)) {
    // A failed file would leave the task waiting and this loop without an end, so the test stops
    // here instead.
    ASSERT_FALSE(FileLoaderHasFailed());
    RunFrame();
  }
  RunFrame();
  GfxMatrixMode(kGfxProjection);
  GfxOrtho2D(0, kScreenWidth, kScreenHeight, 0);
  GfxMatrixMode(kGfxModelView);
  Draw2DDrawLayers(Draw2DStage::OverScene);
  EXPECT_EQ(Pixel(1279, 719), 0xFFFFFFFF);

  int frames = 0;
  for (; TaskFindById(TaskId::SystemLoad); ++frames) {
    ASSERT_FALSE(FileLoaderHasFailed());
    RunFrame();
  }
  // The task rests for five seconds after its animation, and no button is pressed here to shorten
  // that. Loading and the animation can only add frames, hence a lower bound.
  EXPECT_GE(frames, FrameScale(5));
  EXPECT_FALSE(ImageGetTexture(kTitleTexture)) << "nobody else needs it";
  // The task starts the 2D drawing but does not shut it down when it ends; TearDown does that.
  EXPECT_TRUE(Draw2DIsReady());
}

}  // namespace
}  // namespace title
