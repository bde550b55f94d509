/*
 * Takes the median frame time of the running sample game, calls `create`, takes it again and
 * reports the difference as a share of a sixtieth of a second. The constructor merely registers
 * this work, to be done when the benchmarks run.
 */
#include "bench/frame_share.h"

#include <fmt/format.h>

#include <vector>

#include "bench/ratio.h"
#include "bench/sample_game.h"

namespace bench {
namespace {

constexpr int kFrames = 600;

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
  // Captures by value, because it runs long after the constructor's arguments are gone.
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
    // If the median goes from 2 ms to 2.5 ms, the share is 3 % on top of 12 %.
    const double share = 100 * (after - before) / kFrame;
    state.SetLabel(fmt::format("{:.2f} % of a frame, on top of {:.2f} %{}", share, 100 * before / kFrame,
                               CheckBound(share, bound)));
  };
  benchmark::RegisterBenchmark(name.c_str(), run)->Iterations(1);
}

}  // namespace bench
