// A small block allocated and released in turn: a container's should take at most twice as long as malloc's.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "title/core/containers.h"

namespace {

constexpr size_t kSize = 48;

void SmallBlockMalloc(benchmark::State& state) {
  for (auto _ : state) {
    void* block = std::malloc(kSize);
    benchmark::DoNotOptimize(block);
    std::free(block);
  }
}
BENCHMARK(SmallBlockMalloc);

void SmallBlockContainer(benchmark::State& state) {
  for (auto _ : state) {
    void* block = title::MemContainerAlloc(kSize);
    benchmark::DoNotOptimize(block);
    title::MemContainerFree(block, kSize);
  }
}
BENCHMARK(SmallBlockContainer);

}  // namespace
