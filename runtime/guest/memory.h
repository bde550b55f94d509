// The title's address space: 4 GB reserved once at a fixed place, so that a 32-bit address and a host pointer turn into
// each other without a look-up. What isn't committed faults at the place that touches it, the first 64 KB always.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <mutex>

namespace guest {

#if defined(__SANITIZE_ADDRESS__)
inline constexpr uintptr_t kBase = 0x2000'0000'0000;  // the sanitizer keeps what lies lower for itself
#else
inline constexpr uintptr_t kBase = 0x1'0000'0000;
#endif
inline constexpr uint32_t kPageSize = 4096;

/// Ends the process: `host` is no place in guest memory.
[[noreturn]] void FailOutsideGuestMemory(const void* host);

inline bool IsGuestMemory(const void* host) { return reinterpret_cast<uintptr_t>(host) >> 32 == kBase >> 32; }
inline void* HostPointer(uint32_t address) { return reinterpret_cast<void*>(kBase + address); }
inline uint32_t GuestAddress(const void* host) {
  if (!host) return 0;
  if (!IsGuestMemory(host)) [[unlikely]]
    FailOutsideGuestMemory(host);
  return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(host));
}

/// Makes whole pages readable and writable; they start as zeros. Memory that is committed already stays as it is.
void Commit(uint32_t address, uint32_t size);

/// A range of the address space that hands out whole pages. Pages that are given back fault until they are used again.
class Region {
 public:
  Region(uint32_t begin, uint32_t end);

  /// Null when no gap is large enough.
  void* Allocate(uint32_t size, uint32_t alignment = kPageSize);
  void Free(void* block);

 private:
  uint32_t Find(uint32_t size, uint32_t alignment) const;

  const uint32_t begin_, end_;
  std::mutex mutex_;
  std::map<uint32_t, uint32_t> blocks_;  // start, size
};

Region& VirtualMemory();   ///< 0x40000000 to 0x6FFFFFFF: heaps of the title's C runtime and of the system
Region& StackMemory();     ///< 0x70000000 to 0x7FFFFFFF: stacks of the title's threads
Region& PhysicalMemory();  ///< 0xA0000000 to 0xDFFFFFFF: what the console's graphics and audio hardware could see

/// From now on a fault in guest memory names its guest address before the process ends.
void ReportFaults();

}  // namespace guest
