// What a frame of the whole game costs the title's thread.
#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

#include "bench/ratio.h"
#include "bench/sample_game.h"
#include "title/game/flow/game_pilot_test_util.h"

namespace {

constexpr double kFrame = 1 / 60.;
constexpr int kSecond = 60;
/// Slower ones are the machine's doing: what is slow in the game comes again with each stage.
constexpr int kSlowFrame = 3;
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
    std::vector<double> times = PlayWholeGame();
    double busiest = 0;
    for (size_t i = 0; i + kSecond <= times.size(); i += kSecond) {
      busiest = std::max(busiest, std::accumulate(&times[i], &times[i + kSecond], 0.) / kSecond);
    }
    std::ranges::nth_element(times, times.begin() + kSlowFrame, std::greater());
    const double second = 100 * busiest / kFrame, frame = 100 * times[kSlowFrame] / kFrame;
    state.SetLabel(fmt::format("busiest second: {:.1f} % of its time{}; slowest frames: {:.1f} %{}", second,
                               bench::CheckBound(second, kMostOfSecond), frame,
                               bench::CheckBound(frame, kMostOfFrame)));
  }
}
BENCHMARK(WholeGame)->Name("The whole game")->Iterations(1);

}  // namespace
