// Runs the benchmarks on a stack in guest memory, like the title's own threads, and fails when one breaks its bound.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "bench/ratio.h"
#include "runtime/app/cvar.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"

const guest::Release guest::kRelease = guest::Release::Original;

namespace {

constexpr int kNameWidth = 70;

/// A line for each benchmark: how much of its bound it needs, and its own words or its time.
class Lines final : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }
  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      const std::string time =
          fmt::format("{:.1f} {}", run.GetAdjustedCPUTime(), benchmark::GetTimeUnitString(run.time_unit));
      const double load = bench::TakeLoad();
      fmt::print("{:>6}  {:<{}}  {}\n", load > 0 ? fmt::format("{:.0f} %", load) : "", run.run_name.function_name,
                 kNameWidth, run.report_label.empty() ? time : run.report_label);
    }
  }
};

}  // namespace

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
  rex::cvar::SetFlagByName("log_level", "error");
  guest::Thread(
      [] {
        Lines lines;
        benchmark::RunSpecifiedBenchmarks(&lines);
      },
      8 << 20)
      .Join();
  return bench::BoundsHold() ? 0 : 1;
}
