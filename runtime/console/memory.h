// The heap under the title's C runtime: `malloc` and its kin, for blocks that the title's records point to. Its size is
// the setting "rexcrt_heap_size_mb". From any thread.
#pragma once

#include <cstdint>

namespace console {

/// Null when the heap is full. Blocks are aligned to 16 bytes.
void* Malloc(uint32_t size);
/// Null when the heap is full; the block is then as before.
void* Realloc(void* block, uint32_t size);
/// Ends the process when it is neither null nor a block in use.
void Free(void* block);
uint32_t MallocSize(const void* block);  ///< as it was asked for

}  // namespace console
