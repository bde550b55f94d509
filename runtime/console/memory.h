// Memory of the console: pages that its hardware could see, and the heap under the title's C runtime.
#pragma once

#include <cstdint>

namespace console {

enum MemoryProtection : uint32_t {
  kPageReadWrite = 0x4,
  kPageNoCache = 0x200,
  kPageWriteCombine = 0x400,
  kLargePages = 0x20000000,
};

/// Pages below `highestAddress` (0xFFFFFFFF: anywhere). Null, with kErrorNotEnoughMemory, when none are left.
void* MmAllocatePhysicalMemoryEx(uint32_t size, uint32_t protection, uint32_t highestAddress, uint32_t alignment);
void MmFreePhysicalMemory(void* block);
/// Protection of the page, without kLargePages; 0 when nothing is mapped there.
uint32_t MmQueryAddressProtect(const void* address);

/// The title's `malloc` and its kin: blocks in guest memory, aligned to 16 bytes. From any thread.
void* Malloc(uint32_t size);
void* Calloc(uint32_t count, uint32_t size);
void* Realloc(void* block, uint32_t size);
void Free(void* block);
uint32_t MallocSize(const void* block);  ///< as it was asked for

}  // namespace console
