// Marks for the address sanitizer, which by itself sees nothing inside guest memory. Without it they do nothing.
#pragma once

#include <cstddef>

#if defined(__SANITIZE_ADDRESS__)
#include <sanitizer/asan_interface.h>
#include <sanitizer/lsan_interface.h>
#endif

namespace guest {

#if defined(__SANITIZE_ADDRESS__)
inline void Poison(const void* place, size_t size) { __asan_poison_memory_region(place, size); }
inline void Unpoison(const void* place, size_t size) { __asan_unpoison_memory_region(place, size); }
inline bool IsPoisoned(const void* place) { return __asan_address_is_poisoned(place); }
/// Host memory that is only reached from this place is no leak.
inline void AddHostPointers(const void* place, size_t size) { __lsan_register_root_region(place, size); }
inline void RemoveHostPointers(const void* place, size_t size) { __lsan_unregister_root_region(place, size); }
#else
inline void Poison(const void*, size_t) {}
inline void Unpoison(const void*, size_t) {}
inline bool IsPoisoned(const void*) { return false; }
inline void AddHostPointers(const void*, size_t) {}
inline void RemoveHostPointers(const void*, size_t) {}
#endif

}  // namespace guest
