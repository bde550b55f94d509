#include "gallery/effects.h"

#include <numbers>

#include "gallery/shapes.h"
#include "gallery/solids.h"
#include "sample/dusk.h"
#include "sample/image_bank_writer.h"
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screen_effects.h"
#include "title/core/file_loader.h"
#include "title/core/game_files_test_util.h"
#include "title/families/render_passes.h"
#include "title/pipeline/frame_draw.h"
#include "title/pipeline/render_pass.h"
#include "title/pipeline/render_queue.h"
#include "title/pipeline/render_setup.h"
#include "title/pipeline/screen_copies.h"
#include "title/stagestate/view.h"
#include "title/tasks/task_manager.h"
#include "title/transform/draw2d.h"
#include "title/transform/draw2d_system.h"

using namespace title;

namespace gallery {
namespace {

constexpr int kFrames = 8;

template <class Params>
Effect Make(const char* name, ScreenFxKind kind, const Params& params) {
  ScreenFxDesc request{.kind = kind, .frames = kFrames};
  request.Parameters<Params>() = params;
  return {name, request};
}

/// The sea at dusk, with a row of gates that the viewer flies through.
class Flight {
 public:
  Flight() {
    TaskSystemInit(
        +[](void*) { Draw2DFrameBegin(); }, nullptr);
    ViewTaskCreate();
    sample::FillScreenEffects();
    ScreenFxTaskCreate();
    RenderBootSetup();
    LoadImages();

    ViewSetLookAt({0, 0, 0}, {0, 0, -kFocus}, 0);
    ViewSetFov(std::numbers::pi_v<float> / 3);
    ViewSetClipRange(1, 5000);
    const sample::Painting dusk = sample::PaintDusk();
    GfxGenTextures(1, &sky_.id);
    GfxBindTexture(kGfxTexture2D, sky_.id);
    const std::string texels = dusk.Texels();
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kWidth, kHeight, kGfxUnsignedByte,
                  {reinterpret_cast<const uint8_t*>(texels.data()), texels.size()});
    GfxBindTexture(kGfxTexture2D, 0);
    TaskSetCallbacks(TaskCreateById(1, 0, 5), {.draw = +[](void*) { Get().DrawFrame(); }});
  }

  static Flight& Get() {
    static Flight& flight = *new Flight;
    return flight;
  }

 private:
  static constexpr float kFocus = 60;

  static void LoadImages() {
    const GameFiles files;
    files.Write("data/screenfx.bin", sample::MakeScreenEffectImages());
    ScreenFxPackageLoadStart();

    constexpr int kBank = sample::kPlainPicture >> 16;
    const std::vector<sample::Picture> pictures((sample::kPlainPicture & 0xFFFF) + 1, {0, 0, 0, 1, 1});
    files.Write("data/plain.bin", sample::MakeImageBank({{{{1, 1, "\xFF\xFF\xFF\xFF"}}}}, pictures));
    imageBankNames[kBank] = sample::AddText("plain");
    ImageBankLoad(kBank);
    while (!ScreenFxPackagePoll() || ImageBankGetState(kBank)) FileLoaderTick();
  }

  void DrawFrame() {
    ++frame_;
    Draw2D({.layer = 0, .texture = &sky_});
    RenderQueueDrawCustom({[] { Get().DrawGates(); }});
  }

  void DrawGates() const {
    std::vector<Block> posts;
    constexpr int kGates = 8;
    for (int gate = 0; gate < kGates; ++gate) {
      const float size = 5 + gate, post = 0.3f;
      const Vec3 center{6 * std::sin(gate * 0.9f), 0.4f * gate * gate - 1,
                        -16 * std::exp2(0.8f * gate) + frame_ % kFrames};
      for (const float side : {-size, size}) {
        const Vec4 color = Rainbow(float(gate) / kGates);
        posts.push_back({center + Vec3{side, 0, 0}, {{post, 0, 0}, {0, size, 0}, {0, 0, post}}, color});
        posts.push_back({center + Vec3{0, side, 0}, {{size + post, 0, 0}, {0, post, 0}, {0, 0, post}}, color});
      }
    }
    GfxPushAttrib(kGfxEnableGroup);
    GfxDisable(kGfxLighting);
    GfxDisable(kGfxCullFace);
    DrawFaces(FacesOf(posts));
    GfxPopAttrib();
  }

  const Static<TextureRecord> skyRecord_;
  TextureRecord& sky_ = *skyRecord_ = {.width = kWidth, .height = kHeight, .target = kGfxTexture2D};
  int frame_ = 0;
};

Picture LookAtScreen() {
  RenderPassCaptureScreen();
  const RenderPassRecord& screen = *RenderPassGet(kSceneRecord);
  Picture picture;
  GfxBindTexture(screen.target, screen.id);
  GfxGetTexImage(screen.target, 0, {picture.pixels[0].data(), 4 * picture.pixels.size()});
  GfxBindTexture(screen.target, 0);
  for (Picture::Pixel& pixel : picture.pixels) pixel[3] = 255;
  return picture;
}

}  // namespace

const Effect kPlainScene{"effect_none", {}};

std::span<const Effect> Effects() {
  static const Effect effects[] = {
      kPlainScene,
      Make<FocusParams>("effect_focus", kFxFocus, {.nearSteps = 10, .farSteps = 10}),
      Make<TrailParams>("effect_trail", kFxTrail, {.mixture = {1, 0.25f, 0, 0}}),
      Make<GlowParams>("effect_glow", kFxGlow, {0.7f, {1, 1, 1}, 3, 12, 40}),
      Make<SoftenParams>("effect_soften", kFxSoften, {4}),
      Make<LineParams>("effect_lines", kFxLines, {{}, 0.72f, 8}),
      Make<GradeParams>("effect_grade", kFxGrade, {20, 30, 0.6f, {1, 0.9f, 0.7f}}),
      Make<FadeParams>("effect_fade", kFxFade, {0x00FFFFFF, 0xFFFFFFFF, 10}),
      Make<LensParams>("effect_lens", kFxLens, {50, {{}, 0.6f, 0}, {0, 30, 0.5f, {0.7f, 0.85f, 1}}}),
  };
  return effects;
}

Picture Draw(const Effect& effect) {
  Flight::Get();
  ScreenFxAdd(effect.request);
  Picture picture;
  for (int frame = 0; frame < kFrames; ++frame) {
    TaskRunFrame();
    RenderFrameDraw();
    if (frame == kFrames / 2) picture = LookAtScreen();
    GfxPresentFrame();
  }
  return picture;
}

}  // namespace gallery
