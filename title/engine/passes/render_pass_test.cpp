// Draws to pictures beside the screen, with them, and between them.
#include "title/engine/passes/render_pass.h"

#include <cstring>

#include "title/engine/math/rect.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/passes/screen_pass.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_quad.h"

namespace title {
namespace {

constexpr int kHalfRecord = 3;  // half as wide and high as the screen

// Gives each test fresh records and turns off culling, lighting and the depth test, so that a quad
// shows whichever way it faces and whatever was drawn before it.
class RenderPassTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    RenderPassesSetup();
    for (const uint32_t capability : {kGfxCullFace, kGfxLighting, kGfxDepthTest}) GfxDisable(capability);
    GfxClearDepth(1);
  }
  void TearDown() override {
    // The surface that is bound has to be left before teardown destroys it.
    RenderBindTargetRecord(nullptr);
    RenderPassesTeardown();
  }

  /// Fills a part of what is drawn to; places go from -1 to 1, from the left and from the top. Depth: from 0 to 1.
  static void Fill(const Vec4& color, const Rect& place = {-1, -1, 1, 1}, float depth = 0) {
    GfxPushMatrix();
    // Places count from the top but y goes up, hence the minus sign. {-1, -1, 0, 0} gives the
    // centre (-0.5, 0.5) and half sizes of 0.5, the upper left quarter.
    GfxTranslate({(place.left + place.right) / 2, -(place.top + place.bottom) / 2, depth});
    GfxScale({place.Width() / 2, place.Height() / 2, 0});
    DrawQuad(color);
    GfxPopMatrix();
  }
  // Leaves the screen as the target, whatever was bound before.
  uint32_t PixelOf(int record, int x, int y) {
    RenderBindTargetRecord(RenderPassGet(record));
    const uint32_t pixel = Pixel(x, y);
    RenderBindTargetRecord(nullptr);
    return pixel;
  }
  static std::array<int32_t, 4> Viewport() {
    std::array<int32_t, 4> viewport;
    GfxGetIntegers(kGfxViewport, viewport.data());
    return viewport;
  }
};

constexpr Vec4 kRedColor{1, 0, 0, 1}, kGreenColor{0, 1, 0, 1}, kBlueColor{0, 0, 1, 1};

TEST_F(RenderPassTest, LeadsDrawsToRecords) {
  RenderPassRecord *const scene = RenderPassGet(kSceneRecord), *const half = RenderPassGet(kHalfRecord);
  // An unusual viewport, to see that the screen gets it back after the records have used their
  // own.
  GfxViewport(10, 20, 300, 200);
  RenderBindTargetRecord(scene);
  EXPECT_EQ(RenderGetTargetRecord(), scene);
  Fill(kRedColor);

  EXPECT_TRUE(RenderPushTargetRecord(half));
  // The refused push must not disturb the first: the green below still goes to the half-size
  // record.
  EXPECT_FALSE(RenderPushTargetRecord(scene));
  EXPECT_EQ(Viewport(), (std::array{0, 0, 640, 360}));
  Fill(kGreenColor);
  EXPECT_TRUE(RenderPopTargetRecord());
  EXPECT_FALSE(RenderPopTargetRecord());

  // The scene is bound again, with its full size and the red from before the push.
  EXPECT_EQ(Viewport(), (std::array{0, 0, 1280, 720}));
  EXPECT_EQ(Pixel(1279, 719), kRed);
  RenderBindTargetRecord(nullptr);
  EXPECT_EQ(Viewport(), (std::array{10, 20, 300, 200}));
  EXPECT_EQ(Pixel(), kBlack);
  EXPECT_EQ(PixelOf(kHalfRecord, 639, 359), kGreen);
}

TEST_F(RenderPassTest, FindsRecordsByNumber) {
  EXPECT_EQ(RenderPassGet(-1), nullptr);
  EXPECT_EQ(RenderPassGet(kRenderPassCount), nullptr);
  const RenderPassRecord &scene = *RenderPassGet(kSceneRecord), &depth = *RenderPassGet(kDepthRecord);
  EXPECT_EQ(depth.id, scene.surface.DepthTexture());
  EXPECT_EQ(depth.width, scene.width);
}

/// Pictures stay upright however often they are passed on.
TEST_F(RenderPassTest, PassesDrawPicturesOverAll) {
  RenderPassRecord &scene = *RenderPassGet(kSceneRecord), &half = *RenderPassGet(kHalfRecord);
  RenderBindTargetRecord(&scene);
  Fill(kGreenColor);
  Fill(kRedColor, {-1, -1, 0, 0});
  RenderBindTargetRecord(nullptr);

  RenderPassDrawTexture(&half, scene);
  // The red quarter ends at column 320 and row 180 of this record, and at 640 and 360 of the
  // screen.
  EXPECT_EQ(PixelOf(kHalfRecord, 300, 170), kRed);
  EXPECT_EQ(PixelOf(kHalfRecord, 300, 190), kGreen);
  RenderPassDrawTexture(nullptr, half);
  EXPECT_EQ(Pixel(600, 340), kRed);
  EXPECT_EQ(Pixel(600, 380), kGreen);
  EXPECT_EQ(Pixel(680, 340), kGreen);

  // Two pictures, of which one is moved: the renderer multiplies them.
  const PassSource sources[] = {{&scene}, {&scene, {100, 50}}};
  // The second picture lies 100 further right and 50 higher, so its red quarter ends at column 740
  // and row 310, the first one's at 640 and 360. At (700, 300) green meets red, which multiplies
  // to black; at (700, 340) both are green.
  RenderPassExecute(nullptr, sources, {});
  EXPECT_EQ(Pixel(600, 300), kRed);
  EXPECT_EQ(Pixel(700, 300), kBlack);
  EXPECT_EQ(Pixel(600, 340), kBlack);
  EXPECT_EQ(Pixel(700, 340), kGreen);
}

TEST_F(RenderPassTest, PassesEnlargePicturesFromTheMiddleOn) {
  RenderPassRecord& scene = *RenderPassGet(kSceneRecord);
  RenderBindTargetRecord(&scene);
  Fill(kGreenColor);
  Fill(kRedColor, {-0.5f, -0.5f, 0.5f, 0.5f});
  RenderBindTargetRecord(nullptr);
  // The red part reaches 320 to each side of column 640. Zoom 1.5 makes that 480, so the left edge
  // moves to 160; zoom 0.5 makes it 160, so the edge moves to 480.
  for (const auto& [zoom, left] : {std::pair(1.f, 320), {1.5f, 160}, {0.5f, 480}}) {
    const PassSource sources[] = {{.texture = &scene, .zoom = zoom}};
    RenderPassExecute(nullptr, sources, {});
    EXPECT_EQ(Pixel(left - 5, 360), kGreen) << zoom;
    EXPECT_EQ(Pixel(left + 5, 360), kRed) << zoom;
  }
}

TEST_F(RenderPassTest, PassesTakeTexturesWithoutASize) {
  RenderBindTargetRecord(RenderPassGet(kSceneRecord));
  Fill(kGreenColor);
  Fill(kRedColor, {-1, -1, 0, 0});
  RenderBindTargetRecord(nullptr);
  // Copies only the texture's part, so the record itself keeps its size.
  TextureRecord unsized = *RenderPassGet(kSceneRecord);
  unsized.width = unsized.height = 0;
  RenderPassDrawTexture(nullptr, unsized);
  EXPECT_EQ(Pixel(), kRed);
  EXPECT_EQ(Pixel(1279, 719), kGreen);
}

TEST_F(RenderPassTest, PassesLeaveTheMatricesAsTheyWere) {
  GfxMatrixMode(kGfxProjection);
  GfxScale({0.5f, 1, 1});
  GfxMatrixMode(kGfxModelView);
  GfxTranslate({1, 0, 0});
  RenderPassDrawTexture(nullptr, *RenderPassGet(kSceneRecord));
  // The quad from -1 to 1 is moved to 0 to 2 and halved to 0 to 1, the right half of the screen.
  // If the pass had reset the matrices, it would cover column 639 too.
  DrawQuad(kRedColor);
  EXPECT_NE(Pixel(639), kRed);
  EXPECT_EQ(Pixel(641), kRed);
  EXPECT_EQ(Pixel(1279), kRed);
}

TEST_F(RenderPassTest, PassesRunPrograms) {
  const uint32_t program = PassProgramCreate(
      "sampler2D picture : register(s0); float4 factor : register(c17);"
      "float4 main(float2 at : TEXCOORD0) : COLOR0 { return tex2D(picture, at).bgra * factor; }",
      kGfxFragmentProgram);
  RenderBindTargetRecord(RenderPassGet(kSceneRecord));
  Fill({1, 0, 1, 1});
  RenderBindTargetRecord(nullptr);
  // Constant 1 is expected in c17. Swapping red and blue leaves (1, 0, 1) as it is, and the factor
  // takes away the red, so blue remains.
  const PassConstant constants[] = {{1, {0, 1, 1, 1}}};
  RenderPassDrawProgram(nullptr, *RenderPassGet(kSceneRecord), {.fragment = program, .constants = constants});
  EXPECT_EQ(Pixel(), kBlue);
}

TEST_F(RenderPassTest, PassesLeavePicturesUprightWhereverProgramsCountRowsFrom) {
  RenderPassRecord &scene = *RenderPassGet(kSceneRecord), &half = *RenderPassGet(kHalfRecord);
  RenderBindTargetRecord(&scene);
  Fill(kGreenColor);
  Fill(kRedColor, {-1, -1, 0, 0});
  RenderBindTargetRecord(&half);
  // The two programs read the rows of the picture in opposite directions, yet both must leave it
  // upright.
  for (const std::string row : {"at.y", "1 - at.y"}) {
    const uint32_t program = PassProgramCreate(
        "sampler2D picture : register(s0); float4 factor : register(c17);"
        "float4 main(float2 at : TEXCOORD0) : COLOR0 { return factor * tex2D(picture, float2(at.x, " +
            row + ")); }",
        kGfxFragmentProgram);
    // 40 rows of the full-size picture are 20 of this target, so the red quarter ends at row 160
    // instead of 180, between the two rows checked.
    const PassSource sources[] = {{&scene, {0, 40}}};
    for (const float brightness : {0.f, 1.f}) {  // a black picture doesn't tell
      const PassConstant constants[] = {{1, {brightness, brightness, brightness, 1}}};
      RenderPassExecute(nullptr, sources, {.fragment = program, .constants = constants});
    }
    EXPECT_EQ(Pixel(300, 150), kRed) << row;
    EXPECT_EQ(Pixel(300, 170), kGreen) << row;
    EXPECT_EQ(Pixel(340, 150), kGreen) << row;
  }
}

TEST_F(RenderPassTest, ANegativeIsUprightToo) {
  RenderPassRecord& scene = *RenderPassGet(kSceneRecord);
  RenderBindTargetRecord(&scene);
  Fill({1, 1, 0, 1});
  // Cyan above yellow turns into red above blue.
  Fill({0, 1, 1, 1}, {-1, -1, 1, 0});
  RenderBindTargetRecord(nullptr);
  const uint32_t program = PassProgramCreate(
      "sampler2D picture : register(s0);"
      "float4 main(float2 at : TEXCOORD0) : COLOR0 { return float4(1 - tex2D(picture, at).rgb, 1); }",
      kGfxFragmentProgram);
  RenderPassDrawProgram(nullptr, scene, {.fragment = program});
  EXPECT_EQ(Pixel(640, 100), kRed);
  EXPECT_EQ(Pixel(640, 600), kBlue);
}

class CompositeTest : public RenderPassTest, public testing::WithParamInterface<const char*> {};
/// The title may have a program that doesn't compile here.
INSTANTIATE_TEST_SUITE_P(Programs, CompositeTest, testing::Values("", "float4 main() : COLOR0 { return unknown; }"));

TEST_P(CompositeTest, HidesWhatLiesBehindTheScene) {
  constexpr uint32_t kFragmentProgram = 0x82021710;
  if (*GetParam()) std::strcpy(static_cast<char*>(HostPointer(kFragmentProgram)), GetParam());
  // RenderPassesSetup has done this once already; it has to run again for a program put in place
  // above.
  RenderPassCompositeSetup();
  RenderBindTargetRecord(RenderPassGet(kSceneRecord));
  GfxEnable(kGfxDepthTest);
  GfxClear(kGfxDepth);
  Fill(kBlueColor, {-1, -1, 1, 1}, 0.8f);
  Fill(kRedColor, {-1, -1, 0, 1}, 0.2f);

  RenderPushTargetRecord(RenderPassGet(kEffectRecord));
  // Alpha 1 leaves the scene as it is, and the green with alpha 0 replaces it.
  GfxClearColor(0, 0, 0, 1);
  GfxClear(kGfxColor | kGfxDepth);
  Fill({0, 1, 0, 0}, {-1, -1, 1, 0}, 0.5f);
  RenderPopTargetRecord();
  // Lets everything through, so what hides the green behind the red has to be the pass's own
  // comparison.
  GfxDepthFunc(kGfxAlways);
  RenderPassComposite(*RenderPassGet(kEffectRecord));
  GfxDepthFunc(kGfxLess);

  EXPECT_EQ(Pixel(300, 300), kRed);
  EXPECT_EQ(Pixel(900, 300), kGreen);
  EXPECT_EQ(Pixel(900, 400), kBlue);

  // What is drawn later lies behind what the record has brought.
  Fill({1, 1, 1, 1}, {-1, -1, 1, 1}, 0.6f);
  // White at 0.6 lies behind red at 0.2 and green at 0.5 but before blue at 0.8. The green holds
  // only if the pass has written its depth over the 0.8 that stood there.
  EXPECT_EQ(Pixel(300, 300), kRed);
  EXPECT_EQ(Pixel(900, 300), kGreen);
  EXPECT_EQ(Pixel(900, 400), 0xFFFFFFFF);
}

TEST_F(RenderPassTest, CopiesTheScreen) {
  Fill(kGreenColor);
  Fill(kRedColor, {-1, -1, 1, 0});
  RenderPassCaptureReset();
  RenderPassCaptureOnce();
  Fill(kBlueColor);
  // Nothing is copied this time: the capture must still show red above green.
  RenderPassCaptureOnce();
  RenderPassCaptureScreen();

  RenderPassDrawTexture(nullptr, *RenderPassGet(kCaptureRecord));
  EXPECT_EQ(Pixel(0, 300), kRed);
  EXPECT_EQ(Pixel(0, 400), kGreen);

  GfxMatrixMode(kGfxProjection);
  // Sets coordinates in pixels, with y downwards, for the copy that was taken while the screen was
  // blue.
  GfxOrtho2D(0, kScreenWidth, kScreenHeight, 0);
  RenderPassDrawScreenCopy();
  EXPECT_EQ(Pixel(), kBlue);
}

}  // namespace
}  // namespace title
