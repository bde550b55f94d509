// What a frame of the whole game costs the title's thread.
#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "bench/ratio.h"
#include "bench/sample_game.h"
#include "title/tasks/game_pilot_test_util.h"

namespace {

constexpr double kFrame = 1 / 60.;
constexpr int kSecond = 60;
constexpr double kMostOfSecond = 35, kMostOfFrame = 70;  // percent

/// Seconds of processor time for each frame in which the player flies.
std::vector<double> PlayWholeGame() {
  std::vector<double> times;
  bench::PlaySampleGame();
  title::RandSeed(1);
  console::VirtualKeyboard keyboard;
  title::GamePilot pilot(keyboard, 0);
  while (title::GameStateGetStep() == title::kStepPlay) {
    pilot.Act();
    title::PadPoll();
    const double begin = bench::ProcessorTime(bench::Workers::ThisThread);
    bench::RunFrame();
    times.push_back(bench::ProcessorTime(bench::Workers::ThisThread) - begin);
  }
  return times;
}

void WholeGame(benchmark::State& state) {
  for (auto _ : state) {
    const std::vector<double> times = PlayWholeGame();
    double busiest = 0;
    for (size_t i = 0; i + kSecond <= times.size(); i += kSecond) {
      busiest = std::max(busiest, std::accumulate(&times[i], &times[i + kSecond], 0.) / kSecond);
    }
    const auto slowest = std::ranges::max_element(times);
    const double second = 100 * busiest / kFrame, frame = 100 * *slowest / kFrame;
    state.SetLabel(fmt::format("busiest second: {:.1f} % of its time{}; slowest frame, {} of {}: {:.1f} %{}", second,
                               bench::CheckBound(second, kMostOfSecond), slowest - times.begin(), times.size(), frame,
                               bench::CheckBound(frame, kMostOfFrame)));
  }
}
BENCHMARK(WholeGame)->Name("The whole game")->Iterations(1);

}  // namespace
