// How long the player waits for the program's first picture, in a window on a display without a monitor.
#include <chrono>
#include <filesystem>
#include <thread>

#include "bench/ratio.h"
#include "runtime/app/filesystem.h"
#include "src/virtual_display_test_util.h"

namespace {

constexpr int kStarts = 5;
constexpr std::chrono::seconds kMost(1), kPatience(30);

// Reports the median of five starts, so that a single slow one does not decide.
void FirstPicture(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  const std::filesystem::path build = rex::filesystem::GetExecutableFolder().parent_path();
  // The process number keeps benches that run side by side apart. All five starts share the
  // folder, so only the first finds it empty.
  const std::filesystem::path user = std::filesystem::temp_directory_path() / ("start." + std::to_string(getpid()));
  // Set before the first start, as the program inherits it; no sound device is needed then.
  setenv("SDL_AUDIODRIVER", "dummy", true);

  std::vector<double> times;
  for (auto _ : state) {
    for (int i = 0; i < kStarts; ++i) {
      const shell::VirtualDisplay display;
      // Taken once the display is up, whose own start does not count.
      const Clock::time_point start = Clock::now();
      const pid_t program =
          shell::StartProgram({build / "bin/skyrend", "--game_data_root=" + (build / "sample/original").string(),
                               "--user_data_root=" + user.string(), "--log_level=warn"});
      // A pixel in the picture that is no longer zero ends the wait. If none comes, about 30 s are
      // noted, far above the bound of one second.
      while (!display.Look().At(640, 360) && Clock::now() - start < kPatience) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
      times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
      kill(program, SIGTERM);
      // Waits until the program is gone, so that it does not slow down the next start.
      waitpid(program, nullptr, 0);
    }
  }
  std::filesystem::remove_all(user);
  const double time = bench::Median(std::move(times));
  state.SetLabel(fmt::format("{:.2f} s{}", time, bench::CheckBound(time, kMost.count())));
}
BENCHMARK(FirstPicture)->Name("First picture after the start")->Iterations(1);

}  // namespace
