/*
 * Starts a thread at once on a stack taken from guest memory, and gives the stack back only after
 * the thread has been joined, since it stands on it until its end.
 */
#include "runtime/guest/thread.h"

#include <algorithm>
#include <system_error>
#include <utility>

#include "runtime/guest/memory.h"

namespace guest {

Thread::Thread(std::function<void()> run, uint32_t stackSize) : run_(std::move(run)) {
  // The console's stacks are small; host libraries below the title need more.
  const uint32_t size = std::max(stackSize, kStackSize);
  stack_ = StackMemory().Allocate(size);
  if (!stack_) throw std::system_error(std::make_error_code(std::errc::not_enough_memory), "no room for a stack");
  pthread_attr_t attributes;
  pthread_attr_init(&attributes);
  pthread_attr_setstack(&attributes, stack_, size);
  const int error = pthread_create(&handle_, &attributes, Run, this);
  pthread_attr_destroy(&attributes);
  if (error) {
    // No destructor runs for an object whose constructor throws.
    StackMemory().Free(stack_);
    throw std::system_error(error, std::generic_category(), "cannot start a thread");
  }
}

Thread::~Thread() {
  Join();
  StackMemory().Free(stack_);
}

void Thread::Join() {
  // A second pthread_join on the same handle is undefined; the flag lets Join be called again.
  if (!std::exchange(joined_, true)) pthread_join(handle_, nullptr);
}

void* Thread::Run(void* thread) {
  static_cast<Thread*>(thread)->run_();
  return nullptr;
}

}  // namespace guest
