/*
 * Times work against a reference by processor time and reports the median of their ratios.
 * Register only enters a benchmark; when it runs, it first finds how often each side must repeat
 * to be measurable, then lets both take turns and passes the ratio to CheckBound. That keeps two
 * results for the whole program: whether every bound held, and the highest load since TakeLoad was
 * last called.
 */
#include "bench/ratio.h"

#include <fmt/format.h>
#include <sys/resource.h>

#include <algorithm>
#include <utility>
#include <vector>

namespace bench {
namespace {

// An odd number, so that the median is a round that was really measured.
constexpr int kRounds = 51;
constexpr double kShortestTurn = 0.001;

bool boundsHold = true;
double load = 0;

}  // namespace

// Takes a copy because nth_element reorders it. The list must not be empty; of an even number it
// gives the upper middle, so 1, 2, 3, 4 gives 3.
double Median(std::vector<double> values) {
  const auto middle = values.begin() + values.size() / 2;
  std::nth_element(values.begin(), middle, values.end());
  return *middle;
}

std::string CheckBound(double result, double bound) {
  if (bound <= 0) return {};
  const bool holds = result <= bound;
  boundsHold &= holds;
  // A result of 1.5 with a bound of 2 is a load of 75; above 100 the bound is broken.
  load = std::max(load, 100 * result / bound);
  return fmt::format("; at most {:g}{}", bound, holds ? "" : ": TOO SLOW");
}

double TakeLoad() { return std::exchange(load, 0); }
bool BoundsHold() { return boundsHold; }

double ProcessorTime(Workers workers) {
  const auto used = [](int who) {
    rusage usage;
    getrusage(who, &usage);
    return usage.ru_utime.tv_sec + usage.ru_stime.tv_sec + (usage.ru_utime.tv_usec + usage.ru_stime.tv_usec) * 1e-6;
  };
  // The system counts children only once they have ended and been waited for.
  if (workers == Workers::All) return used(RUSAGE_SELF) + used(RUSAGE_CHILDREN);
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec + time.tv_nsec * 1e-9;
}

void Ratio::Register(const std::string& name, double bound, Timer work, Timer reference) {
  const auto timesOfATurn = [](const Timer& timer) {
    // Doubles until the shorter of two turns lasts a millisecond: work of 0.3 ms gives 0.3, 0.6,
    // then 1.2 ms, so 4 times.
    size_t times = 1;
    while (std::min(timer(times), timer(times)) < kShortestTurn) times *= 2;  // the first may have had to warm up
    return times;
  };
  const auto run = [=](benchmark::State& state) {
    std::vector<double> workTimes, referenceTimes, ratios;
    for (auto _ : state) {
      const size_t workTurn = timesOfATurn(work), referenceTurn = timesOfATurn(reference);
      for (int round = 0; round < kRounds; ++round) {
        workTimes.push_back(work(workTurn) / workTurn);
        referenceTimes.push_back(reference(referenceTurn) / referenceTurn);
        // The ratio is taken within a round, whose two halves lie close together in time, so a
        // machine that slows down for a while affects both.
        ratios.push_back(workTimes.back() / referenceTimes.back());
      }
    }
    const double ratio = Median(ratios);
    state.SetLabel(fmt::format("{:.2f} times, {:.1f} ns to {:.1f} ns{}", ratio, Median(workTimes) * 1e9,
                               Median(referenceTimes) * 1e9, CheckBound(ratio, bound)));
  };
  // One iteration is enough, since the body repeats the work itself.
  benchmark::RegisterBenchmark(name.c_str(), run)->Iterations(1);
}

std::function<void()> PartOfAFrame(double part) {
  return [part] {
    // Spins on the thread's processor time, not on the wall clock, so time in which the thread is
    // suspended does not count. A part of 0.05 is 0.05 / 60 s, about 0.83 ms.
    const double end = ProcessorTime(Workers::ThisThread) + part / 60;
    while (ProcessorTime(Workers::ThisThread) < end) continue;
  };
}

}  // namespace bench
