// Numbers as the title's data, files and records hold them: big-endian. They read and write like plain numbers; write
// `+x` where a plain number has to be deduced (`std::max(+x, 1.f)`, `condition ? +x : 0`).
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <type_traits>

namespace guest {

template <class T>
constexpr T SwapBytes(T value) {
  if constexpr (sizeof(T) == 1) {
    return value;
  } else if constexpr (sizeof(T) == 2) {
    return std::bit_cast<T>(__builtin_bswap16(std::bit_cast<uint16_t>(value)));
  } else if constexpr (sizeof(T) == 4) {
    return std::bit_cast<T>(__builtin_bswap32(std::bit_cast<uint32_t>(value)));
  } else {
    return std::bit_cast<T>(__builtin_bswap64(std::bit_cast<uint64_t>(value)));
  }
}

#pragma pack(push, 1)  // files put records at any address
template <class T>
class Big {
  using Bits = std::conditional_t<sizeof(T) == 2, uint16_t, std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>;
  static_assert(sizeof(Bits) == sizeof(T));

 public:
  Big() = default;
  constexpr Big(T value) : bits_(SwapBytes(std::bit_cast<Bits>(value))) {}
  /// From what holds a number, such as a `Constant`: `{0, kLift, 0}` makes a vector.
  template <class Number>
  requires requires(const Number& number) {
    { number.operator+() } -> std::convertible_to<T>;
  }
  constexpr Big(const Number& number) : Big(static_cast<T>(+number)) {}

  // The bits are turned as an integer: a float register may change those of a signalling NaN.
  constexpr operator T() const { return std::bit_cast<T>(SwapBytes(bits_)); }
  constexpr T operator+() const { return *this; }

  constexpr Big& operator+=(T value) { return *this = static_cast<T>(*this + value); }
  constexpr Big& operator-=(T value) { return *this = static_cast<T>(*this - value); }
  constexpr Big& operator*=(T value) { return *this = static_cast<T>(*this * value); }
  constexpr Big& operator/=(T value) { return *this = static_cast<T>(*this / value); }
  constexpr Big& operator%=(T value) { return *this = static_cast<T>(*this % value); }
  constexpr Big& operator|=(T value) { return *this = static_cast<T>(*this | value); }
  constexpr Big& operator&=(T value) { return *this = static_cast<T>(*this & value); }
  constexpr Big& operator^=(T value) { return *this = static_cast<T>(*this ^ value); }
  constexpr Big& operator<<=(int count) { return *this = static_cast<T>(*this << count); }
  constexpr Big& operator>>=(int count) { return *this = static_cast<T>(*this >> count); }
  constexpr Big& operator++() { return *this += 1; }
  constexpr Big& operator--() { return *this -= 1; }
  constexpr T operator++(int) {
    const T old = *this;
    ++*this;
    return old;
  }
  constexpr T operator--(int) {
    const T old = *this;
    --*this;
    return old;
  }

 private:
  Bits bits_;
};
#pragma pack(pop)

using u8 = uint8_t;
using s8 = int8_t;
using u16 = Big<uint16_t>;
using s16 = Big<int16_t>;
using u32 = Big<uint32_t>;
using s32 = Big<int32_t>;
using u64 = Big<uint64_t>;
using s64 = Big<int64_t>;
using f32 = Big<float>;
using f64 = Big<double>;

}  // namespace guest
