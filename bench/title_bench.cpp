// The running title, on the sample game.
#include <cstdlib>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "title/render/gfx.h"
#include "title/tasks/display_test_util.h"
#include "title/tasks/game_start.h"
#include "title/tasks/mode_record.h"
#include "title/title.h"

namespace {

bool StartTitle() {
  static title::TestDisplay display;  // without a pace
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample/original";
  std::string error;
  if (!guest::LoadImage(rex::filesystem::ReadFile(game / "default.xex"), title::kImageInfo, &error)) std::abort();
  console::MountRoot("game", game, false);
  bench::StartRenderer();
  title::GameStartUp();
  while (title::FlowGetMode() != title::kFlowPlay) title::GameFrameHook();
  return true;
}

const bench::Ratio kFrame{"The title's frame without drawing, to a whole frame", 0,
                          [] {
                            static const bool isRunning = StartTitle();
                            title::GameFrameHook();
                            return isRunning;
                          },
                          bench::PartOfAFrame(1)};

}  // namespace
