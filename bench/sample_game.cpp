/*
 * Brings the sample game to its first stage without a person at the controls, so that benchmarks
 * can go on from there with RunFrame. PlaySampleGame loads the image, starts the renderer and the
 * title, presses keys until play begins and then cuts the opening short. Its display moves the
 * clock on by the processor time that was used, so the title sees its own work take time.
 */
#include "bench/sample_game.h"

#include <cstdlib>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/console/keyboard_test_util.h"
#include "runtime/console/system_ui.h"
#include "title/engine/console/live.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/frame/frame_draw.h"
#include "title/engine/input/pad.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/screen_manager.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/flow/game_start.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/stage_record.h"
#include "title/title.h"

namespace bench {
namespace {

/// Its time passes while the title works, so that work which is spread over frames is.
class WorkingDisplay : public title::TestDisplay {
 public:
  uint32_t Clock() override {
    // Adds the microseconds this thread has worked since the last Present: 2 ms of work put the
    // clock 2,000 ahead.
    return TestDisplay::Clock() + static_cast<uint32_t>(1e6 * (ProcessorTime(Workers::ThisThread) - begin_));
  }
  void Present() override {
    TestDisplay::Present();
    // Starts anew after the base class is done, so that the time spent in presenting is not
    // counted as work of the next frame.
    begin_ = ProcessorTime(Workers::ThisThread);
  }

 private:
  double begin_ = ProcessorTime(Workers::ThisThread);
};

}  // namespace

// One frame of the title. It does not poll the pad; whoever wants input to count calls PadPoll
// before it, as the loop in PlaySampleGame does.
void RunFrame() {
  title::LiveDispatchNotifications();
  title::ScreenManagerStep();
  title::GameFrameHook();
  title::ScreenManagerUpdateAll();
  title::RenderFrameDraw();
}

void PlaySampleGame() {
  // Static, because frames are still run after this function has returned.
  static WorkingDisplay display;  // without a pace
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample/original";
  std::string error;
  if (!guest::LoadImage(rex::filesystem::ReadFile(game / "default.xex"), title::kImageInfo, &error)) std::abort();
  console::MountRoot("game", game, false);
  StartRenderer();
  // Nobody is there to answer, so this is set before the title starts: the question about playing
  // without a device gets 0, any other box gets 1.
  console::AnswerMessageBoxes([](const console::MessageBox& box) -> uint32_t {
    return box.text == title::StrGetById(title::kTextPlaysWithoutDevice) ? 0 : 1;
  });
  title::PadClear();
  title::LiveStartup();
  title::GameStartUp();
  console::VirtualKeyboard keyboard;
  const auto isInMode = [] { return title::FlowGetMode() == title::kFlowPlay; };
  // The key is down in one frame and up in the next, so that each press is a new one. The mode
  // alone is not enough to stop, as the aircraft is still to be chosen in it.
  for (bool pressed = false; !isInMode() || title::GameStateGetStep() != title::kStepPlay; pressed = !pressed) {
    // START opens the menu; A chooses its first row, which is the game, then the aircraft. Elsewhere A would only skip.
    const bool chooses = title::ModeScreenIsOpen() || isInMode();
    // Both keys are set in every frame, so the one that is not wanted is released when the choice
    // between them changes.
    keyboard.Press(SDL_SCANCODE_RETURN, pressed && !chooses);
    keyboard.Press(SDL_SCANCODE_Z, pressed && chooses);
    title::PadPoll();
    RunFrame();
  }
  while (title::StageRecInOpening()) {
    // Asked again in each frame for as long as the opening lasts.
    title::Task39RequestStop();
    RunFrame();
  }
}

}  // namespace bench
