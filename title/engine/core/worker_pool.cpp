/*
 * Runs jobs from eight queues in order on worker threads, with one mutex guarding the queues and
 * counters. WorkerQueuePush fills the queues, WorkerPoolKick sets the first one running, and
 * WorkerPoolWaitIdle returns when the last is done. Workers sleep on `changed` while no job may
 * start; a kick, the end of the last running job or a stop wakes them.
 */
#include "title/engine/core/worker_pool.h"

#include <array>
#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

#include "runtime/console/sync.h"
#include "runtime/console/thread.h"

namespace title {
namespace {

constexpr int kQueues = 8;

struct Queue {
  std::array<WorkerJob*, 16> jobs;
  size_t pushed, taken;
};

struct WorkerPool {
  std::vector<console::Handle> threads;
  std::mutex mutex;
  std::condition_variable changed;
  std::array<Queue, kQueues> queues{};
  int current = kQueues;  // the queue that runs; kQueues: the workers are idle
  int running = 0;        // jobs that were taken and haven't ended
  bool stopping = false;

  bool AllTaken() const { return queues[current].taken == queues[current].pushed; }

  // Steps past queues that are finished and empties them for the next batch. A queue with jobs
  // still running holds the later ones back. The mutex must be held.
  bool Idle() {
    while (current < kQueues && running == 0 && AllTaken()) queues[current++] = {};
    return current == kQueues;
  }

  /// Null while no job may start.
  WorkerJob* Take() {
    if (Idle() || AllTaken()) return nullptr;
    ++running;
    return queues[current].jobs[queues[current].taken++];
  }

  /// False when no job may start.
  bool RunNext(std::unique_lock<std::mutex>& lock) {
    WorkerJob* const job = Take();
    if (!job) return false;
    // Unlocked so that other workers can take jobs meanwhile; `running` already counts this one.
    lock.unlock();
    job->Run();
    lock.lock();
    // The next queue may start now, or the pool may be idle.
    if (--running == 0) changed.notify_all();
    return true;
  }

  uint32_t Work() {
    std::unique_lock lock(mutex);
    while (!stopping) {
      if (!RunNext(lock)) changed.wait(lock);
    }
    return 0;
  }
};

/// Never destroyed: a process that ends without stopping its workers leaves them waiting here.
WorkerPool& Pool() {
  static WorkerPool& pool = *new WorkerPool;
  return pool;
}

}  // namespace

void WorkerPoolStart(std::initializer_list<uint32_t> hardwareThreads) {
  WorkerPool& pool = Pool();
  for (const uint32_t hardwareThread : hardwareThreads) {
    pool.threads.push_back(console::CreateThread([&pool] { return pool.Work(); }));
    console::XSetThreadProcessor(pool.threads.back(), hardwareThread);
  }
}

void WorkerQueuePush(int queue, WorkerJob* job) {
  std::lock_guard lock(Pool().mutex);
  Queue& jobs = Pool().queues.at(queue);
  jobs.jobs.at(jobs.pushed) = job;
  ++jobs.pushed;
}

void WorkerPoolKick() {
  std::lock_guard lock(Pool().mutex);
  Pool().current = 0;
  Pool().changed.notify_all();
}

void WorkerPoolWaitIdle() {
  WorkerPool& pool = Pool();
  std::unique_lock lock(pool.mutex);
  if (pool.threads.empty()) {
    while (pool.RunNext(lock)) continue;
  }
  pool.changed.wait(lock, [&pool] { return pool.Idle(); });
}

void WorkerPoolStop() {
  WorkerPool& pool = Pool();
  WorkerPoolWaitIdle();
  {
    // Under the lock, so no worker can miss the wake-up between its check of `stopping` and its
    // wait.
    std::lock_guard lock(pool.mutex);
    pool.stopping = true;
    pool.changed.notify_all();
  }
  const auto threads = std::exchange(pool.threads, {});
  console::WaitForMultipleObjects(threads, true);
  for (const console::Handle thread : threads) console::CloseHandle(thread);
  // Lets WorkerPoolStart be used again.
  pool.stopping = false;
}

}  // namespace title
