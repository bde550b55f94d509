// Runs the benchmarks on a stack in guest memory, like the title's own threads.
#include <benchmark/benchmark.h>

#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"

const guest::Release guest::kRelease = guest::Release::Original;

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
  guest::Thread([] { benchmark::RunSpecifiedBenchmarks(); }, 8 << 20).Join();
}
