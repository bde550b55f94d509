/*
 * Gives containers their storage from the main heap, throwing when it is full.
 */
#include "title/core/containers.h"

namespace title {

void* MemContainerAlloc(size_t size) { return MemNew(size); }
void MemContainerFree(void* block) { MemDelete(block); }

}  // namespace title
