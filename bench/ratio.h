// Benchmarks that compare two pieces of work, done in turns in one run, so that their result holds on any machine.
#pragma once

#include <benchmark/benchmark.h>

#include <cstddef>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace bench {

/// Whose processor time counts: work may leave some of its own to other threads, or to programs that it runs.
enum class Workers { ThisThread, All };
double ProcessorTime(Workers workers);  ///< seconds

double Median(std::vector<double> values);

/// Says so if the result is beyond its bound: then the run fails. 0: there is none.
std::string CheckBound(double result, double bound);
/// Percent of its bound that a result came to, the greatest since the last call; 0: none had a bound.
double TakeLoad();
bool BoundsHold();

/// `const Ratio kCall{"Call through a record", 3, [] { return record->call(); }, [] { return function(); }};`
class Ratio {
 public:
  /// The work may take `bound` times as long as the reference; beyond that the run fails. 0: the ratio is only shown.
  template <class Work, class Reference>
  Ratio(const std::string& name, double bound, Work work, Reference reference, Workers workers = Workers::ThisThread) {
    Register(name, bound, Timed(work, workers), Timed(reference, workers));
  }

 private:
  /// Seconds of processor time that doing something so many times takes.
  using Timer = std::function<double(size_t times)>;

  template <class Work>
  static Timer Timed(Work work, Workers workers) {
    return [work, workers](size_t times) {
      const double begin = ProcessorTime(workers);
      while (times-- > 0) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
          work();
        } else {
          benchmark::DoNotOptimize(work());
        }
        benchmark::ClobberMemory();
      }
      return ProcessorTime(workers) - begin;
    };
  }

  static void Register(const std::string& name, double bound, Timer work, Timer reference);
};

/// Work that takes this part of a frame: a reference for what has to fit into it.
std::function<void()> PartOfAFrame(double part);

}  // namespace bench
