// Functions as the title's records name them: by a guest address that the function was given when it was first stored.
// What the title's own tables name are another compiler's functions; nothing calls those.
#pragma once

#include <cstdint>
#include <type_traits>

#include "runtime/guest/memory.h"
#include "runtime/guest/number.h"

namespace guest {

using HostFunction = void (*)();

// One word of the table stands for each address.
inline constexpr uint32_t kFunctionsBegin = 0x80800000;
inline constexpr uint32_t kFunctionsEnd = 0x81000000;
inline constexpr uintptr_t kFunctionTable = kBase + 0x1'0000'0000;

/// The guest address of a function; one that has none yet is given one.
uint32_t FunctionAddress(HostFunction function);
/// Ends the process: the title called an address at which there is no function.
[[noreturn]] void ResolveIndirectFunction(uint32_t address);

inline HostFunction FunctionAt(uint32_t address) {
  const uint32_t offset = address - kFunctionsBegin;
  if (offset < kFunctionsEnd - kFunctionsBegin && offset % 4 == 0) [[likely]] {
    if (HostFunction function = reinterpret_cast<const HostFunction*>(kFunctionTable)[offset / 4]) [[likely]] {
      return function;
    }
  }
  ResolveIndirectFunction(address);
}

template <class Signature>
class Fn;

template <class R, class... A>
class Fn<R(A...)> {
  template <class Wanted, class Given>
  static constexpr bool kSameCall = std::is_same_v<Wanted, Given> ||
                                    (std::is_pointer_v<Wanted> && std::is_pointer_v<Given>);

 public:
  Fn() = default;
  Fn(std::nullptr_t) : address_(0) {}
  /// A callback may name the type of its own work area where the record says `void*`.
  template <class... B>
  requires(sizeof...(A) == sizeof...(B) && (kSameCall<A, B> && ...)) Fn(R (*function)(B...))
      : address_(function ? FunctionAddress(reinterpret_cast<HostFunction>(function)) : 0) {}

  R operator()(A... arguments) const { return reinterpret_cast<R (*)(A...)>(FunctionAt(address_))(arguments...); }
  explicit operator bool() const { return address_ != 0; }
  bool operator==(const Fn& other) const { return +address_ == +other.address_; }
  uint32_t Address() const { return address_; }

 private:
  u32 address_;
};

}  // namespace guest
