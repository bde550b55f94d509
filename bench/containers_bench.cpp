/*
 * Takes and gives back one 48-byte block, first with the container allocator and then with malloc.
 * DoNotOptimize makes the pointer count as used, so the compiler can't drop the pair of calls.
 */
#include <cstdlib>

#include "bench/ratio.h"
#include "title/engine/core/containers.h"

namespace {

constexpr size_t kSize = 48;

const bench::Ratio kSmallBlock{"Small block of a container, to malloc", 2,
                               [] {
                                 void* block = title::MemContainerAlloc(kSize);
                                 benchmark::DoNotOptimize(block);
                                 // Unlike free, this is told the block's size.
                                 title::MemContainerFree(block, kSize);
                               },
                               [] {
                                 void* block = std::malloc(kSize);
                                 benchmark::DoNotOptimize(block);
                                 std::free(block);
                               }};

}  // namespace
