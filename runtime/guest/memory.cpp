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

void OnFault(int signal, siginfo_t* info, void* context) {
  const auto address = reinterpret_cast<uintptr_t>(info->si_addr);
  if (address - kBase < kSpaceSize) {
    const auto guestAddress = static_cast<uint32_t>(address - kBase);
    char text[96];
    const int length = std::snprintf(text, sizeof text, "Title: access to %s guest address 0x%08X\n",
                                     guestAddress < 0x10000 ? "null, " : "unmapped", guestAddress);
    (void)!write(STDERR_FILENO, text, length);
  }
  sigaction(signal, &previousFault, nullptr);  // the access runs again, into whoever reports faults by default
  (void)context;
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

uint32_t Region::Find(uint32_t size, uint32_t alignment, bool fromTop, uint32_t limit) const {
  // Gaps lie between the blocks; one page stays free behind each block, so that an overrun faults.
  const uint32_t end = limit && limit < end_ ? limit : end_;
  const auto fit = [&](uint64_t low, uint64_t high) -> uint32_t {
    high = std::min<uint64_t>(high, end);
    const uint64_t start = fromTop ? (high >= size ? (high - size) & ~uint64_t{alignment - 1} : 0)
                                   : (low + alignment - 1) & ~uint64_t{alignment - 1};
    return start >= low && start + size <= high && start >= begin_ ? static_cast<uint32_t>(start) : 0;
  };
  if (fromTop) {
    uint64_t high = end_;
    for (auto block = blocks_.rbegin(); block != blocks_.rend(); ++block) {
      if (uint32_t found = fit(uint64_t{block->first} + block->second + kPageSize, high)) return found;
      high = block->first - kPageSize;
    }
    return fit(begin_, high);
  }
  uint64_t low = begin_;
  for (const auto& [start, length] : blocks_) {
    if (uint32_t found = fit(low, start - kPageSize)) return found;
    low = uint64_t{start} + length + kPageSize;
  }
  return fit(low, end_);
}

void* Region::Allocate(uint32_t size, uint32_t alignment, bool fromTop, uint32_t limit) {
  if (size == 0 || size > end_ - begin_) return nullptr;
  size = PageUp(size);
  std::lock_guard lock(mutex_);
  const uint32_t address = Find(size, std::max(alignment, kPageSize), fromTop, limit);
  if (!address) return nullptr;
  blocks_.emplace(address, size);
  used_ += size;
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
  used_ -= found->second;
  blocks_.erase(found);
}

uint32_t Region::SizeOf(const void* inside, void** start) const {
  const uint32_t address = GuestAddress(inside);
  std::lock_guard lock(mutex_);
  auto block = blocks_.upper_bound(address);
  if (block == blocks_.begin()) return 0;
  --block;
  if (address - block->first >= block->second) return 0;
  if (start) *start = HostPointer(block->first);
  return block->second;
}

uint32_t Region::Used() const {
  std::lock_guard lock(mutex_);
  return used_;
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
