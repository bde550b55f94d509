/*
 * Boots as much of the title as a scene needs and films short runs of frames with it, out of which
 * one frame becomes the picture. A Draw hands the effect's request to the screen effects and a
 * drawing function to the studio, whose task calls that function as the frames are drawn. The
 * studio is set up once, by the first Draw, and serves all later ones. State that a picture leaves
 * in the title's systems can therefore reach the next.
 */
#include "gallery/effects.h"

#include "sample/pictures.h"
#include "sample/sample.h"
#include "title/engine/animation/model_bank_file.h"
#include "title/engine/animation/model_manager.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/frame/frame_draw.h"
#include "title/engine/frame/render_passes.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/environment_task.h"
#include "title/game/session/game_state.h"

using namespace title;

namespace gallery {
namespace {

// Goes both into the effects' requests and into the length of a film, so that the two stay equal.
constexpr int kFrames = 8;

template <class Params>
Effect Make(const char* name, ScreenFxKind kind, const Params& params) {
  return {name, ScreenFxOf(kind, params, kFrames)};
}

Picture LookAtScreen() {
  // Has to come before the record is read, as the pixels are taken from the record's texture.
  RenderPassCaptureScreen();
  const RenderPassRecord& screen = *RenderPassGet(kSceneRecord);
  Picture picture;
  GfxBindTexture(screen.target, screen.id);
  // Expects a texture of the picture's size with four bytes to a pixel.
  GfxGetTexImage(screen.target, 0, {picture.pixels[0].data(), 4 * picture.pixels.size()});
  GfxBindTexture(screen.target, 0);
  // The target's alpha isn't part of what is seen, so every pixel is made opaque.
  for (Picture::Pixel& pixel : picture.pixels) pixel[3] = 255;
  return picture;
}

/// The title, as far as it takes to draw a scene.
class Studio {
 public:
  Studio() {
    // Lives until the constructor ends, so whatever reads these files has to be done by then. This
    // is why the loaders below wait in loops.
    const GameFiles files;
    sample::RunSteps(files.Path(""), {"banks", "environments", "programs", "screen effects", "stage points",
                                      "animated models", "bursts", "the coast of a stage"});
    GameStateSetStage(kArchipelagoStage);
    TaskSystemInit(
        +[](void*) { Draw2DFrameBegin(); }, nullptr);
    TimeScaleCreateTask();
    ViewTaskCreate();
    ScreenFxTaskCreate();
    LightTaskCreate();
    Task55Create();
    BrmvPassesReset();
    RenderBootSetup();
    LoadImages(files);
    LoadModels();
    VertexBufferTaskCreate(0);
    ModelManagerCreateTask(0, false);
    ObjectManagerCreateTask(0);

    Task55SetOverride(kDusk);
    ViewSetLookAt(kEye, kFocus, 0);
    ViewSetFov(kFieldOfView);
    ViewSetClipRange(kNearest, kFarthest);
    // The callback can't capture anything and finds the studio through Get. It must not run before
    // the constructor has returned, when Get would enter its own initialization again and draw_
    // would still be empty.
    TaskSetCallbacks(TaskCreateById(TaskId::Mode, 0, TaskClass::Course),
                     {.draw = +[](void*) { Get().draw_(Get().frame_); }});
    TaskRunFrame();  // effects can be asked for once their task has begun
  }

  static Studio& Get() {
    // Allocated and not deleted, so no destructor runs at exit.
    static Studio& studio = *new Studio;
    return studio;
  }

  Picture Film(const std::function<void(int frame)>& draw) {
    // Replaced before any frame runs. The function of the former picture may refer to things that
    // are gone by now, and it isn't called again.
    draw_ = draw;
    Picture picture;
    // Runs from -4 to 3. The four frames before the picture give effects that build on earlier
    // frames something to work with, and the three after it complete the eight of the request.
    for (frame_ = -kFrames / 2; frame_ < kFrames / 2; ++frame_) {
      TaskRunFrame();
      RenderFrameDraw();
      // Taken after the frame is drawn and before it is presented.
      if (frame_ == 0) picture = LookAtScreen();
      GfxPresentFrame();
    }
    return picture;
  }

 private:
  static constexpr int kDusk = 1;  ///< an environment of the sample game

  static void LoadImages(const GameFiles& files) {
    ScreenFxPackageLoadStart();
    // The upper 16 bits of a picture's id are its bank, as with the models below.
    constexpr int kBank = title::kPicturePlain >> 16;
    files.Write("data/pictures.bin", sample::MakeNumberedBank(kBank));
    // The file and the bank's name have to be in place before the load begins.
    imageBankNames[kBank] = sample::AddText("pictures");
    // The loop below waits for both this bank and the package started above.
    ImageBankLoad(kBank);
    while (!ScreenFxPackagePoll() || ImageBankGetState(kBank)) FileLoaderTick();
  }

  static void LoadModels() {
    // The names have to be loaded before ResourceFindNamed can look models up.
    ResourceBanksInit();
    while (ResourceNamesIsLoading()) FileLoaderTick();
    for (const char* model : {"sea", "sky6", "swallow", "tern", "raven", "hornet", "engine_core", "fireball0", "drops",
                              "lighthouse", "ground_shadow"}) {
      ResourceBankLoadNow(ResourceFindNamed(model) >> 16);
    }
    ModelBankFileStart();
    while (!ModelBankFileReady()) FileLoaderTick();
  }

  std::function<void(int frame)> draw_;
  int frame_ = 0;
};

}  // namespace

// Its default request goes through ScreenFxAdd like the others.
const Effect kPlainScene{"archipelago", {}};

std::span<const Effect> Effects() {
  // Static, so that the span stays valid. The effects are const: whoever wants other parameters
  // changes a copy.
  static const Effect effects[] = {
      kPlainScene,
      Make<FocusParams>("effect_focus", kFxFocus, {.nearSteps = 10, .farSteps = 10}),
      Make<TrailParams>("effect_trail", kFxTrail, {.mixture = {1, 0.25f, 0, 0}}),
      Make<GlowParams>("effect_glow", kFxGlow, {0.75f, {1, 1, 1}, 8, 8, 12}),
      Make<SoftenParams>("effect_soften", kFxSoften, {4}),
      Make<LineParams>("effect_lines", kFxLines, {{}, 0.72f, 8}),
      Make<GradeParams>("effect_grade", kFxGrade, {20, 30, 0.6f, {1, 0.9f, 0.7f}}),
      Make<FadeParams>("effect_fade", kFxFade, {0x00FFFFFF, 0xFFFFFFFF, 10}),
      Make<LensParams>("effect_lens", kFxLens, {50, {{}, 0.6f, 0}, {0, 30, 0.5f, {0.7f, 0.85f, 1}}}),
  };
  return effects;
}

Picture Draw(const Effect& effect, const std::function<void(int frame)>& draw) {
  // Comes before the request, because the studio's constructor creates the task that takes it.
  Studio& studio = Studio::Get();
  ScreenFxAdd(effect.request);
  return studio.Film(draw);
}
Picture Draw(const Effect& effect, const Archipelago& scene) {
  // The reference is good for long enough, since the film is finished when Draw returns.
  return Draw(effect, [&scene](int frame) { scene.Draw(frame); });
}
Picture Draw(const Effect& effect) { return Draw(effect, MakeArchipelago()); }

}  // namespace gallery
