#include "runtime/guest/memory.h"

#include <signal.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "runtime/guest/poison.h"

namespace guest {
namespace {

constexpr size_t kSpaceSize = 0x1'0000'0000;

void ReserveSpace() {
  static const bool reserved = [] {
    void* wanted = reinterpret_cast<void*>(kBase);
    void* got =
        mmap(wanted, kSpaceSize, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE | MAP_FIXED_NOREPLACE, -1, 0);
    if (got != wanted) {
      std::fprintf(stderr, "Cannot reserve the title's address space: %s\n", std::strerror(errno));
      std::abort();
    }
    return true;
  }();
  (void)reserved;
}

uint32_t PageUp(uint32_t size) { return (size + kPageSize - 1) & ~(kPageSize - 1); }

struct sigaction previousFault;

void OnFault(int signal, siginfo_t* info, void*) {
  const auto address = reinterpret_cast<uintptr_t>(info->si_addr);
  if (address - kBase < kSpaceSize) {
    const auto guestAddress = static_cast<uint32_t>(address - kBase);
    char text[96];
    const int length = std::snprintf(text, sizeof text, "Title: access to %s guest address 0x%08X\n",
                                     guestAddress < 0x10000 ? "null, " : "unmapped", guestAddress);
    (void)!write(STDERR_FILENO, text, length);
  }
  sigaction(signal, &previousFault, nullptr);  // the access runs again, into whoever reports faults by default
}

}  // namespace

void FailOutsideGuestMemory(const void* host) {
  std::fprintf(stderr, "Title: pointer %p lies outside guest memory\n", host);
  std::abort();
}

void Commit(uint32_t address, uint32_t size) {
  ReserveSpace();
  const uint32_t first = address & ~(kPageSize - 1);
  const size_t length = PageUp(address - first + size);
  if (mprotect(HostPointer(first), length, PROT_READ | PROT_WRITE) != 0) {
    std::fprintf(stderr, "Title: no memory for 0x%08X: %s\n", address, std::strerror(errno));
    std::abort();
  }
}

Region::Region(uint32_t begin, uint32_t end) : begin_(begin), end_(end) { ReserveSpace(); }

/// The lowest place; 0 when no gap is large enough.
uint32_t Region::Find(uint32_t size, uint32_t alignment) const {
  const auto alignUp = [&](uint64_t address) { return (address + alignment - 1) & ~uint64_t{alignment - 1}; };
  uint64_t place = alignUp(begin_);
  for (const auto& [start, length] : blocks_) {
    // One page stays free behind each block, so that an overrun faults.
    if (place + size + kPageSize <= start) break;
    place = alignUp(uint64_t{start} + length + kPageSize);
  }
  return place + size <= end_ ? static_cast<uint32_t>(place) : 0;
}

void* Region::Allocate(uint32_t size, uint32_t alignment) {
  if (size == 0 || size > end_ - begin_) return nullptr;
  size = PageUp(size);
  std::lock_guard lock(mutex_);
  const uint32_t address = Find(size, std::max(alignment, kPageSize));
  if (!address) return nullptr;
  blocks_.emplace(address, size);
  Commit(address, size);
  return HostPointer(address);
}

void Region::Free(void* block) {
  if (!block) return;
  std::lock_guard lock(mutex_);
  const auto found = blocks_.find(GuestAddress(block));
  if (found == blocks_.end()) {
    std::fprintf(stderr, "Title: 0x%08X was freed but never allocated\n", GuestAddress(block));
    std::abort();
  }
  Unpoison(block, found->second);  // the next owner finds no marks of this one
  mmap(block, found->second, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE | MAP_FIXED, -1, 0);
  blocks_.erase(found);
}

// Never destroyed: the title's threads may outlive the statics.
Region& VirtualMemory() {
  static Region& region = *new Region(0x40000000, 0x70000000);
  return region;
}

Region& StackMemory() {
  static Region& region = *new Region(0x70000000, 0x80000000);
  return region;
}

Region& PhysicalMemory() {
  static Region& region = *new Region(0xA0000000, 0xE0000000);
  return region;
}

void ReportFaults() {
  struct sigaction action {};
  action.sa_sigaction = OnFault;
  action.sa_flags = SA_SIGINFO | SA_ONSTACK;
  sigaction(SIGSEGV, &action, &previousFault);
}

}  // namespace guest
