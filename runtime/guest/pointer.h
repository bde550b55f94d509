// A pointer in a record: four bytes that hold a guest address and turn from and into a plain pointer.
#pragma once

#include <concepts>

#include "runtime/guest/memory.h"
#include "runtime/guest/number.h"

namespace guest {

template <class T>
class Ptr {
 public:
  Ptr() = default;
  Ptr(std::nullptr_t) : address_(0) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ptr(U* pointer) : address_(guest::GuestAddress(static_cast<T*>(pointer))) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ptr(const Ptr<U>& other) : Ptr(other.get()) {}

  static Ptr At(uint32_t address) {
    Ptr pointer;
    pointer.address_ = address;
    return pointer;
  }

  T* get() const { return address_ ? static_cast<T*>(HostPointer(address_)) : nullptr; }
  operator T*() const { return get(); }
  /// Faults at the place when it is null: the first pages are never mapped.
  T* operator->() const { return static_cast<T*>(HostPointer(address_)); }
  uint32_t Address() const { return address_; }

 private:
  u32 address_;
};

}  // namespace guest
