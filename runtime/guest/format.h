// Guest numbers and pointers in log lines.
#pragma once

#include <fmt/format.h>

#include "runtime/guest/number.h"
#include "runtime/guest/pointer.h"

// Lets log lines print big-endian numbers with the format specs of the plain type, whose formatter
// parses and writes them, and pointers as their guest address.
template <class T>
struct fmt::formatter<guest::Big<T>> : fmt::formatter<T> {
  template <class Context>
  auto format(guest::Big<T> value, Context& context) const {
    return fmt::formatter<T>::format(value, context);
  }
};

template <class T>
struct fmt::formatter<guest::Ptr<T>> : fmt::formatter<uint32_t> {
  template <class Context>
  auto format(guest::Ptr<T> pointer, Context& context) const {
    // Eight digits whatever the spec, so null shows as 0x00000000.
    return fmt::format_to(context.out(), "0x{:08X}", pointer.Address());
  }
};
