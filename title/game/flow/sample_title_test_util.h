// For tests: the whole title on the sample game, played with the keyboard as fast as the machine can.
#pragma once

#include <initializer_list>

#include "runtime/audio/listener.h"
#include "runtime/audio/ticker.h"
#include "runtime/console/keyboard_test_util.h"
#include "runtime/console/system_ui.h"
#include "runtime/console/transfer.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/render/picture_test_util.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/screen_manager.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/flow/application.h"
#include "title/game/flow/game_start.h"
#include "title/game/player/player_record.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_record.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {

class SampleTitle : public RenderTest, protected GameApplication {
 protected:
  static constexpr SDL_Scancode kStart = SDL_SCANCODE_RETURN, kConfirm = SDL_SCANCODE_Z, kBack = SDL_SCANCODE_X;

  explicit SampleTitle(uint32_t loudspeakers = 2) : loudspeakers_(loudspeakers) {
    LoadSampleGame();
    console::AnswerMessageBoxes([](const console::MessageBox&) { return 0; });  // goes on without saving
  }
  void SetUp() override {
    // Nothing is saved.
    console::AnswerMessageBoxes([](const console::MessageBox& box) -> uint32_t {
      return box.text == StrGetById(kTextPlaysWithoutDevice) ? 0 : 1;
    });
    AppSetStartHook(GameStartUp);
    Init();
  }
  void TearDown() override {
    GameRecordRequestQuit();
    constexpr int kMostFrames = 10;  // a title that couldn't start never ends
    for (int frame = 0; frame < kMostFrames && Tick(); ++frame) continue;
    Shutdown();
    PartnerLeave();
    ModeScreenSetKind(kNoGame);
    console::AnswerMessageBoxes(nullptr);
  }

  /// Without its picture, which takes a hundred times as long as all the rest. Files are there at once.
  void RunFrame() {
    do FileLoaderTick();
    while (FileLoaderActivity());
    ASSERT_FALSE(FileLoaderHasFailed());
    ASSERT_TRUE(Tick());
    ScreenManagerUpdateAll();
    constexpr uint32_t kSamplesPerFrame = audio::kSampleRate / 60, kSamplesPerBlock = 256;
    soundDue_ += kSamplesPerFrame;
    sound_ = loudspeakers_.Listen(soundDue_ / kSamplesPerBlock);
    soundDue_ %= kSamplesPerBlock;
  }
  void RunFrames(int count) {
    while (count-- > 0) RunFrame();
  }
  /// What the loudspeakers play in the next frames.
  audio::Listener::Sound Listen(int frames) {
    audio::Listener::Sound sound;
    while (frames-- > 0) {
      RunFrame();
      for (size_t i = 0; i < sound.size(); ++i) sound[i].insert(sound[i].end(), sound_[i].begin(), sound_[i].end());
    }
    return sound;
  }
  /// False when it doesn't come to that within two minutes of play.
  template <class Holds>
  bool RunUntil(Holds holds) {
    for (int frame = 0; frame < 2 * 60 * 60 && !HasFatalFailure(); ++frame) {
      if (holds()) return true;
      RunFrame();
    }
    return false;
  }

  /// The next frame's picture.
  Picture Look() {
    RunFrame();
    return Redraw();
  }
  /// The last frame's.
  Picture Redraw() {
    GameApplication::Update();
    return TakePicture();
  }
  /// Flat pictures alone, on black.
  template <class Draw>
  Picture LookAt(Draw draw) {
    GfxMatrixMode(kGfxProjection);
    GfxLoadIdentity();
    GfxOrtho2D(0, kScreenWidth, kScreenHeight, 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
    GfxClearColor(0, 0, 0, 1);
    GfxClear(kGfxColor);
    Draw2DLayersReset();
    draw();
    Draw2DDrawLayers(Draw2DStage::OverScene);
    return TakePicture();
  }
  Picture LookAtTask(const TaskRecord* task) {
    RunFrame();
    return LookAt([=] { task->callbacks.draw(task->work); });
  }

  console::VirtualKeyboard& keyboard() { return keyboard_; }
  void Hold(SDL_Scancode key, bool down = true) { keyboard_.Press(key, down); }
  void Press(SDL_Scancode key) {
    for (const bool down : {true, false}) {
      Hold(key, down);
      RunFrame();
    }
  }
  /// Presses the keys in turn, twice a second, until it holds.
  template <class Holds>
  bool PressUntil(std::initializer_list<SDL_Scancode> keys, Holds holds) {
    for (int i = 0; i < 60; ++i) {
      for (const SDL_Scancode key : keys) {
        if (holds()) return true;
        Press(key);
        for (int frame = 0; frame < 30 && !holds(); ++frame) RunFrame();
      }
    }
    return false;
  }

  bool ReachTitleScreen() {
    return RunUntil([this] {
      if (FlowGetMode() == kFlowPressStart) Press(kStart);
      return FlowGetMode() == kFlowTitle;
    });
  }
  /// Begins a game, and plays until it comes to this step. The scenes of its opening are left out.
  bool ReachStep(FlowStep step) {
    return PressUntil({kStart, kConfirm}, [] { return GameStateGetStep() != kStepNone; }) &&
           PressUntil({kConfirm}, [=] { return GameStateGetStep() == step; }) && (step != kStepPlay || RunUntil([] {
                                                                                    Task39RequestStop();
                                                                                    return !StageRecInOpening();
                                                                                  }));
  }

  /// Begins a game, and plays until the player steers.
  bool ReachFlight() { return ReachStep(kStepPlay) && RunUntil(StageRecInPlay); }

  /// The player is asked whether he continues.
  void LoseLastAircraft() {
    PlayerCurrent().stock = 1;
    PlayerCurrent().mode = PlayerMode::IsLost;
    ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepContinue; }));
    RunFrames(120);  // the question appears
  }

 private:
  Picture TakePicture() {
    const Picture picture{Pixels(0, 0, kScreenWidth, kScreenHeight)};
    GfxPresentFrame();
    return picture;
  }

  console::VirtualKeyboard keyboard_;
  TestDisplay display_;
  audio::Listener loudspeakers_;
  audio::Ticker disk_{std::chrono::milliseconds(5), console::RunHeldTransfers};  // it has always read what music needs
  uint32_t soundDue_ = 0;                                                        // samples
  audio::Listener::Sound sound_;
};

}  // namespace title
