// What the title's general services cost. Only shown.
#include <cstdlib>

#include "bench/ratio.h"
#include "title/engine/core/memory.h"
#include "title/engine/core/worker_pool.h"

namespace {

constexpr size_t kSize = 4096;

// One block is taken and given back at a time, so this shows the cost of a round trip and nothing
// of a crowded heap.
const bench::Ratio kHeap{"Block of the main heap, to malloc", 0,
                         [] {
                           void* const block = title::MemHeapAlloc(title::kHeapMain, kSize);
                           benchmark::DoNotOptimize(block);
                           title::MemHeapFree(title::kHeapMain, block);
                         },
                         [] {
                           void* const block = std::malloc(kSize);
                           benchmark::DoNotOptimize(block);
                           std::free(block);
                         }};

// Does nothing, so that what is measured is the handing over. One object serves all runs, because
// each run waits for the pool to be idle before the next pushes it again.
struct Job : title::WorkerJob {
  void Run() override {}
} job;

bool StartWorkers() {
  title::WorkerPoolStart({2, 4});
  return true;
}

const bench::Ratio kWorker{"Job's way to a worker and back, to 1 % of a frame", 0,
                           [] {
                             // Initialised at the first call: the pool starts once, ahead of the
                             // first push.
                             static const bool started = StartWorkers();
                             title::WorkerQueuePush(0, &job);
                             title::WorkerPoolKick();
                             // Without this wait the run would end before the job is back, and the
                             // next could push it while still queued.
                             title::WorkerPoolWaitIdle();
                             return started;
                           },
                           bench::PartOfAFrame(0.01), bench::Workers::All};

}  // namespace
