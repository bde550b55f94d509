/*
 * Copies arrays of numbers and turns their bytes where the source is big-endian. CopyNumbers picks
 * the number's width from the byte order; kCopy holds, for each width, the loop that suits this
 * processor, chosen once at static initialization.
 */
#include "runtime/graphics/byte_order.h"

#include <cstring>

#include "runtime/guest/number.h"

namespace graphics {

namespace {

// Inlined by force, so that the loop is compiled with each caller's own target options.
template <class Number>
[[gnu::always_inline]] inline void CopySwapped(void* to, const void* from, size_t size) {
  auto* __restrict target = static_cast<Number*>(to);
  const auto* __restrict source = static_cast<const guest::Big<Number>*>(from);  // at any address
  // A remainder smaller than one number isn't copied: 7 bytes of uint16_t give 3 numbers.
  for (size_t i = 0; i < size / sizeof(Number); ++i) target[i] = source[i];
}

// The same loop twice: with AVX2 it turns 32 bytes at once.
using Copy = void (*)(void* to, const void* from, size_t size);
template <class Number>
[[gnu::optimize("O3")]] void CopyPlain(void* to, const void* from, size_t size) {
  CopySwapped<Number>(to, from, size);
}
#ifdef __x86_64__
template <class Number>
[[gnu::optimize("O3"), gnu::target("avx2")]] void CopyWide(void* to, const void* from, size_t size) {
  CopySwapped<Number>(to, from, size);
}
template <class Number>
const Copy kCopy = __builtin_cpu_supports("avx2") ? CopyWide<Number> : CopyPlain<Number>;
#else
template <class Number>
const Copy kCopy = CopyPlain<Number>;
#endif

}  // namespace

void CopyNumbers(ByteOrder order, void* to, const void* from, size_t size) {
  switch (order) {
    case ByteOrder::Little:
      std::memcpy(to, from, size);
      break;
    case ByteOrder::Big16:
      kCopy<uint16_t>(to, from, size);
      break;
    case ByteOrder::Big32:
      kCopy<uint32_t>(to, from, size);
      break;
  }
}

}  // namespace graphics
