#include "bench/frame_share.h"

#include <fmt/format.h>

#include <cstdlib>
#include <vector>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/console/keyboard_test_util.h"
#include "runtime/console/system_ui.h"
#include "title/module/scene_player.h"
#include "title/online/live.h"
#include "title/pipeline/frame_draw.h"
#include "title/player/pad.h"
#include "title/screens/mode_screen.h"
#include "title/screens/screen_manager.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/display_test_util.h"
#include "title/tasks/game_start.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"
#include "title/title.h"
#include "title/ui2d/strings.h"

namespace bench {
namespace {

constexpr int kFrames = 600;

void RunFrame() {
  title::LiveDispatchNotifications();
  title::ScreenManagerStep();
  title::GameFrameHook();
  title::ScreenManagerUpdateAll();
  title::RenderFrameDraw();
}

void PlaySampleGame() {
  static title::TestDisplay display;  // without a pace
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample/original";
  std::string error;
  if (!guest::LoadImage(rex::filesystem::ReadFile(game / "default.xex"), title::kImageInfo, &error)) std::abort();
  console::MountRoot("game", game, false);
  StartRenderer();
  console::AnswerMessageBoxes([](const console::MessageBox& box) -> uint32_t {
    constexpr int32_t kGoesOnWithoutDevice = 728;  // nothing is saved
    return box.text == title::StrGetById(kGoesOnWithoutDevice) ? 0 : 1;
  });
  title::PadClear();
  title::LiveStartup();
  title::GameStartUp();
  console::VirtualKeyboard keyboard;
  const auto isInMode = [] { return title::FlowGetMode() == title::kFlowPlay; };
  for (bool pressed = false; !isInMode() || title::GameStateGetStep() != title::kStepPlay; pressed = !pressed) {
    // START opens the menu; A chooses its first row, which is the game, then the aircraft. Elsewhere A would only skip.
    const bool chooses = title::ModeScreenIsOpen() || isInMode();
    keyboard.Press(SDL_SCANCODE_RETURN, pressed && !chooses);
    keyboard.Press(SDL_SCANCODE_Z, pressed && chooses);
    title::PadPoll();
    RunFrame();
  }
  while (title::StageRecInOpening()) {
    title::Task39RequestStop();
    RunFrame();
  }
}

/// Seconds of processor time.
double FrameTime() {
  std::vector<double> times;
  for (int i = 0; i < kFrames; ++i) {
    const double begin = ProcessorTime(Workers::ThisThread);
    RunFrame();
    times.push_back(ProcessorTime(Workers::ThisThread) - begin);
  }
  return Median(std::move(times));
}

}  // namespace

FrameShare::FrameShare(const std::string& name, double bound, void (*create)(), void (*prepare)()) {
  const auto run = [=](benchmark::State& state) {
    double before = 0, after = 0;
    for (auto _ : state) {
      PlaySampleGame();
      if (prepare) prepare();
      before = FrameTime();
      create();
      after = FrameTime();
    }
    constexpr double kFrame = 1 / 60.;
    const double share = 100 * (after - before) / kFrame;
    state.SetLabel(fmt::format("{:.2f} % of a frame, on top of {:.2f} %{}", share, 100 * before / kFrame,
                               CheckBound(share, bound)));
  };
  benchmark::RegisterBenchmark(name.c_str(), run)->Iterations(1);
}

}  // namespace bench
