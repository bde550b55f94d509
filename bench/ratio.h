// Benchmarks that compare two pieces of work, done in turns in one run, so that their result holds on any machine.
#pragma once

#include <benchmark/benchmark.h>
#include <time.h>

#include <cstddef>
#include <functional>
#include <string>
#include <type_traits>

namespace bench {

/// `const Ratio kCall{"Call through a record", 3, [] { return record->call(); }, [] { return function(); }};`
class Ratio {
 public:
  /// The work may take `bound` times as long as the reference; beyond that the run fails. 0: the ratio is only shown.
  template <class Work, class Reference>
  Ratio(const std::string& name, double bound, Work work, Reference reference) {
    Register(name, bound, Timed(work), Timed(reference));
  }

  static bool BoundsHold();

 private:
  /// Seconds that doing something so many times takes this thread's processor.
  using Timer = std::function<double(size_t times)>;

  template <class Work>
  static Timer Timed(Work work) {
    return [work](size_t times) {
      const double begin = ProcessorTime();
      while (times-- > 0) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
          work();
        } else {
          benchmark::DoNotOptimize(work());
        }
        benchmark::ClobberMemory();
      }
      return ProcessorTime() - begin;
    };
  }

  static double ProcessorTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec + time.tv_nsec * 1e-9;
  }

  static void Register(const std::string& name, double bound, Timer work, Timer reference);
};

/// Work that takes this part of a frame: a reference for what has to fit into it.
std::function<void()> PartOfAFrame(double part);

}  // namespace bench
