// The two releases of the title. A program runs one of them; places in its data are named by the original's address.
#pragma once

#include <cstdint>
#include <optional>

#include "runtime/guest/unplaced.h"

namespace guest {

enum class Release { Original, World };

/// Each program defines its own, as a constant: the addresses of its globals depend on it before `main` runs.
extern const Release kRelease;

/// Where the World release holds what the original has at this address. Empty: nobody knows. The title defines it, from
/// constants alone, as it is asked before `main` runs. Without it both releases are alike.
[[gnu::weak]] std::optional<uint32_t> WorldAddress(uint32_t original);

/// A place in the title's data. The World release's follows from the original's; the few exceptions give both.
class DataAddress {
 public:
  DataAddress(uint32_t original) : address_(original) {
    if (kRelease == Release::Original || !WorldAddress) return;
    const std::optional<uint32_t> place = WorldAddress(original);
    isKnown_ = place.has_value();
    address_ = place.value_or(RoomFor(original));
  }
  DataAddress(uint32_t original, uint32_t world) : address_(kRelease == Release::World ? world : original) {}

  operator uint32_t() const { return address_; }
  /// Otherwise it is that of the program's own room: see unplaced.h.
  bool IsKnown() const { return isKnown_; }

 private:
  uint32_t address_;
  bool isKnown_ = true;
};

}  // namespace guest
