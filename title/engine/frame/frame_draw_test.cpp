/*
 * Draws whole frames of a small scene and reads single pixels back. SetUp() creates the tasks,
 * passes and model, and a task draws the same things each frame, so a test only switches passes or
 * picks the target to read.
 */
#include "title/engine/frame/frame_draw.h"

#include <numbers>

#include "title/engine/core/task_manager.h"
#include "title/engine/frame/render_passes.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/models/square_bank_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr int kModel = 0;
constexpr uint32_t kGray = 0xFF808080;

// `scenes` has one bit for each scene that shows the model. The matrix is restored, so positions
// don't add up.
void DrawModel(const Vec3& position, uint32_t scenes) {
  GfxMatrixMode(kGfxModelView);
  GfxPushMatrix();
  GfxTranslate(position);
  RenderSetPassMask(scenes);
  RenderDrawModelDescById(kModel);
  GfxPopMatrix();
}

void DrawRectangle(const Vec3& position, uint32_t color, float layer) {
  Draw2DQueue(int(layer), {.color = color, .position = position, .scale = {100, 100, 0}, .layer = layer},
              Draw2DKind::Rectangle);
}

/// A red model 100 pixels wide in the middle of the screen, with a green rectangle behind its right half and beyond,
/// and a blue one over its left half and beyond.
class FrameDrawTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
    OnlyEnvironment().hasScenePass = true;
    BrmvPassesReset();
    RenderBootSetup();
    ScreenFxTaskCreate();
    RenderSetClearColorRgb(kGray);
    bank_.emplace(0, std::vector<SquareBank::Square>{{{1, 0, 0, 1}}});
    TaskSetCallbacks(TaskCreateById(TaskId::Mode, 0, TaskClass::Course), {.draw = +[](void*) {
                       // With a view of 90 degrees, 7.2 units away, 360 pixels cover 7.2 units: 50
                       // pixels each. The mirrored model is thus 100 pixels off the middle, or 50
                       // in a mirror of half the size.
                       DrawModel({0, 0, -7.2f}, 1 << kSceneMain);
                       DrawModel({0, 2, -7.2f}, 1 << kSceneMirrored);
                       // Rectangles reach 100 pixels to the right of their position: green from
                       // 640 to 740, blue from 540 to 640. The model covers 590 to 690.
                       DrawRectangle({640, 360, 0}, kGreen, 0);
                       DrawRectangle({540, 360, 0}, kBlue, 1);
                     }});
    ViewSetLookAt({0, 0, 0}, {0, 0, -1}, 0);
    ViewSetFov(std::numbers::pi_v<float> / 2);
    ViewSetClipRange(1, 1000);
    // RenderFrameDraw() draws nothing until a first update is over.
    TaskRunFrame();
  }
  void TearDown() override {
    RenderPassesTeardown();
    RenderShutdown();
    BrmvPassesShutdown();
  }

  std::vector<uint32_t> ColorsAlongTheMiddle() {
    std::vector<uint32_t> colors;
    // Adds the bits of kBlack, so that alpha doesn't matter in the comparison.
    for (const int x : {500, 550, 630, 650, 710, 780}) colors.push_back(Pixel(x, 360) | kBlack);
    return colors;
  }

  std::optional<SquareBank> bank_;
};

TEST_F(FrameDrawTest, ElementsLieBehindAndOverTheScene) {
  RenderFrameDraw();
  EXPECT_THAT(ColorsAlongTheMiddle(), testing::ElementsAre(kGray, kBlue, kBlue, kRed, kGreen, kGray));

  // Without these two passes the rectangles vanish, while the model stays and shows at 630, where
  // blue had covered it.
  for (const int pass : {kBackdropPass, kElementsPass}) BrmvSetFlag(pass, false);
  RenderFrameDraw();
  EXPECT_THAT(ColorsAlongTheMiddle(), testing::ElementsAre(kGray, kGray, kRed, kRed, kGray, kGray));
}

TEST_F(FrameDrawTest, MirrorShowsItsSceneUpsideDown) {
  const auto mirrored = [this](int y) {
    // Pixels are read from the bound target, so the mirror is bound for the reading only.
    RenderBindTargetRecord(RenderPassGet(kMirrorRecord));
    const uint32_t pixel = Pixel(320, y);
    RenderBindTargetRecord(nullptr);
    return pixel;
  };
  RenderFrameDraw();
  EXPECT_EQ(mirrored(180 + 50), kRed);
  EXPECT_EQ(mirrored(180 - 50), 0x1F808080u);  // an eighth of alpha where there is nothing
}

}  // namespace
}  // namespace title
