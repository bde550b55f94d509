#include "title/engine/core/worker_pool.h"

#include <gtest/gtest.h>

#include <atomic>
#include <vector>

namespace title {
namespace {

struct CountingJob : WorkerJob {
  void Run() override {
    ++runs;
    inOrder = inOrder && finished >= below;
    ++finished;
  }

  static inline std::atomic<int> finished;
  int below = 0;  // jobs in the queues before this one's
  int runs = 0;
  bool inOrder = true;
};

TEST(WorkerPool, RunsEachJobOnceAndQueuesInOrder) {
  WorkerPoolStart({2, 4});
  WorkerPoolKick();
  WorkerPoolWaitIdle();

  constexpr int kRounds = 200;
  std::vector<CountingJob> jobs(3 * 16);
  for (int round = 1; round <= kRounds; ++round) {
    CountingJob::finished = 0;
    for (size_t i = 0; i < jobs.size(); ++i) {
      jobs[i].below = i / 16 * 16;
      WorkerQueuePush(1 + 3 * (i / 16), &jobs[i]);
    }
    WorkerPoolKick();
    if (round < kRounds) WorkerPoolWaitIdle();
  }
  WorkerPoolStop();  // waits for the last round
  for (const CountingJob& job : jobs) {
    EXPECT_EQ(job.runs, kRounds);
    EXPECT_TRUE(job.inOrder);
  }
}

TEST(WorkerPool, RefusesAFullQueue) {
  CountingJob job;
  for (int i = 0; i < 16; ++i) WorkerQueuePush(7, &job);
  EXPECT_THROW(WorkerQueuePush(7, &job), std::out_of_range);
  EXPECT_THROW(WorkerQueuePush(8, &job), std::out_of_range);
  WorkerPoolKick();
  WorkerPoolWaitIdle();  // without workers this thread runs them, so that the next test finds none
}

}  // namespace
}  // namespace title
