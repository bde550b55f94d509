/*
 * Moves bytes between files and memory, either on the caller's thread or on the threads of a
 * queue. A queued job goes from the waiting list to the running list, is run without the lock, and
 * is then completed and removed under it. Those who wait for a transfer, a cancellation or the
 * held jobs look at the same state under the same mutex, and are woken after each job. While the
 * queue is held, jobs start only as far as RunHeld lets them.
 */
#include "runtime/console/transfer.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <iterator>
#include <list>
#include <mutex>
#include <string>
#include <system_error>
#include <thread>

#include "runtime/app/filesystem.h"

namespace console {
namespace {

constexpr uint32_t kPiece = 1 << 20;  // a cancelled transfer goes on for this many bytes at most

// Replaces the target with all that the file holds now, not only with what was just written. If
// the file gives fewer bytes than its size promised, the target is left alone.
uint32_t Publish(int file, const std::filesystem::path& target) {
  struct stat status {};
  if (fstat(file, &status) != 0) return ErrorFromHost(errno);
  std::string contents(size_t(status.st_size), '\0');
  if (pread(file, contents.data(), contents.size(), 0) != status.st_size) return kErrorReadFault;
  try {
    rex::filesystem::ReplaceFile(target, contents);
    return kSuccess;
  } catch (const std::system_error& error) {
    return ErrorFromHost(error.code().value());
  }
}

// 2.5 MiB go as pieces of 1, 1 and 0.5 MiB if each call does all it is asked; after a shorter one
// the loop goes on from where it ended. `transferred` keeps what was done even when an error is
// returned.
uint32_t Run(const Transfer& transfer, uint64_t offset, uint32_t* transferred, const std::atomic<bool>& cancelled) {
  *transferred = 0;
  while (*transferred < transfer.size) {
    if (cancelled) return kErrorOperationAborted;
    char* place = static_cast<char*>(transfer.buffer) + *transferred;
    const size_t size = std::min(transfer.size - *transferred, kPiece);
    // The position is passed with each call, so transfers of the same file on two threads don't
    // move each other's.
    const auto position = static_cast<off_t>(offset + *transferred);
    const ssize_t done = transfer.direction == Direction::Read ? pread(transfer.file, place, size, position)
                                                               : pwrite(transfer.file, place, size, position);
    // A read has met the end of the file. What came before it counts as success.
    if (done == 0) break;
    if (done > 0) {
      *transferred += static_cast<uint32_t>(done);
    } else if (errno != EINTR) {
      return ErrorFromHost(errno);
    }
  }
  const bool isWhole = transfer.direction == Direction::Write && !transfer.target.empty();
  return isWhole ? Publish(transfer.file, transfer.target) : kSuccess;
}

class Queue {
 public:
  Queue() {
    for (int i = 0; i < kThreads; ++i) std::thread([this] { Serve(); }).detach();
  }

  void Add(const Transfer& transfer, Overlapped* overlapped) {
    std::lock_guard lock(mutex_);
    waiting_.emplace_back(transfer, overlapped);
    added_.notify_one();
  }

  void Wait(const Overlapped& overlapped) {
    std::unique_lock lock(mutex_);
    // No end is missed, as the queue completes records only while it holds this mutex.
    ended_.wait(lock, [&] { return HasOverlappedIoCompleted(overlapped); });
  }

  // Jobs that still wait are completed as aborted at once. Those that run are marked and waited
  // for, since they still use the file and the buffer.
  void Cancel(int file) {
    const auto isOfFile = [file](const Job& job) { return job.transfer.file == file; };
    std::unique_lock lock(mutex_);
    for (Job& job : waiting_) {
      if (isOfFile(job)) CompleteOverlapped(job.overlapped, kErrorOperationAborted);
    }
    waiting_.remove_if(isOfFile);
    for (Job& job : running_) job.cancelled = job.cancelled || isOfFile(job);
    // Wakes those who wait for a record that was just aborted without ever running.
    ended_.notify_all();
    ended_.wait(lock, [&] { return std::ranges::none_of(running_, isOfFile); });
  }

  void Hold(bool held) {
    std::lock_guard lock(mutex_);
    isHeld_ = held;
    letThrough_ = 0;
    added_.notify_all();
  }

  void RunHeld() {
    std::unique_lock lock(mutex_);
    // Counts only the jobs waiting now. With three of them, three starts are allowed, and a job
    // added later stays held.
    letThrough_ = waiting_.size();
    if (letThrough_ > 0) added_.notify_all();
    ended_.wait(lock, [this] { return letThrough_ == 0 && running_.empty(); });
  }

 private:
  // The atomic member makes a job impossible to copy or move, so it is built in its list and
  // changes lists by splicing.
  struct Job {
    Job(const Transfer& what, Overlapped* record) : transfer(what), overlapped(record) {}
    const Transfer transfer;
    Overlapped* const overlapped;
    std::atomic<bool> cancelled = false;
  };

  static constexpr int kThreads = 2;

  void Serve() {
    std::unique_lock lock(mutex_);
    while (true) {
      added_.wait(lock, [this] { return !waiting_.empty() && (!isHeld_ || letThrough_ > 0); });
      if (letThrough_ > 0) --letThrough_;
      // Splicing keeps the job at its address, so the iterator stays valid while others change the
      // lists without this thread holding the lock.
      running_.splice(running_.end(), waiting_, waiting_.begin());
      const auto job = std::prev(running_.end());
      lock.unlock();
      // A high part of 1 and a low part of 0x10 give 0x100000010.
      const uint64_t offset = uint64_t{job->overlapped->offsetHigh} << 32 | job->overlapped->offset;
      uint32_t transferred = 0;
      uint32_t error = Run(job->transfer, offset, &transferred, job->cancelled);
      // With 40 bytes left, a read of 100 succeeds with 40, and the next one, which gets none,
      // ends with kErrorHandleEof. Asking for 0 bytes is no error.
      if (error == kSuccess && transferred == 0 && job->transfer.size > 0) error = kErrorHandleEof;
      lock.lock();
      // From here on the record is the caller's again, so it isn't touched any more.
      CompleteOverlapped(job->overlapped, error, transferred);
      running_.erase(job);
      ended_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable added_, ended_;
  std::list<Job> waiting_, running_;
  bool isHeld_ = false;
  size_t letThrough_ = 0;  // of those that wait
};

Queue& GetQueue() {
  static Queue& queue = *new Queue;  // its threads run until the process ends
  return queue;
}

}  // namespace

uint32_t RunTransfer(const Transfer& transfer, uint64_t offset, uint32_t* transferred) {
  // The flag is a temporary that lasts for the call, so this transfer can't be cancelled. At the
  // end of the file it returns kSuccess with 0 bytes, unlike a queued one.
  return Run(transfer, offset, transferred, false);
}

void QueueTransfer(const Transfer& transfer, Overlapped* overlapped) {
  // Has to come first: a thread may complete the record as soon as the job is added, and marking
  // it afterwards would wipe out the result.
  BeginOverlapped(overlapped);
  GetQueue().Add(transfer, overlapped);
}

void WaitForTransfer(const Overlapped& overlapped) { GetQueue().Wait(overlapped); }
void CancelTransfers(int file) { GetQueue().Cancel(file); }
void HoldTransfers(bool held) { GetQueue().Hold(held); }
void RunHeldTransfers() { GetQueue().RunHeld(); }

}  // namespace console
