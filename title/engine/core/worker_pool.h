// Worker threads that run batches of small jobs beside the main thread. The main thread pushes jobs while the workers
// are idle, kicks them, and waits for them before it reads the results.
#pragma once

#include <cstdint>
#include <initializer_list>

namespace title {

/// Belongs to whoever pushes it.
class WorkerJob {
 public:
  virtual ~WorkerJob() = default;
  virtual void Run() = 0;
};

/// Starts one worker on each of these hardware threads.
void WorkerPoolStart(std::initializer_list<uint32_t> hardwareThreads);
/// Queues 0 to 7 run one after another: a job starts when all jobs of the queues below have ended. A queue holds 16.
void WorkerQueuePush(int queue, WorkerJob* job);
void WorkerPoolKick();
/// Does the jobs itself when there are no workers.
void WorkerPoolWaitIdle();
/// Waits for the workers' jobs, then ends them.
void WorkerPoolStop();

}  // namespace title
