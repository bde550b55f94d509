// The two releases of the title. A program runs one of them; places in its image are named by the original's address.
#pragma once

#include <cstdint>

namespace guest {

enum class Release { Original, World };

/// Each program defines its own, as a constant: the addresses of its globals depend on it before `main` runs.
extern const Release kRelease;

struct WorldPlace {
  uint32_t address;
  bool isKnown;  ///< else the program has room there for it: see unplaced.h
};

/// Where the World release holds what the original has at this address.
WorldPlace WorldAddress(uint32_t original);

/// A place in the title's image. The World release's follows from the original's; the few exceptions give both.
class ImageAddress {
 public:
  ImageAddress(uint32_t original) : address_(original) {
    if (kRelease == Release::World) {
      const WorldPlace place = WorldAddress(original);
      address_ = place.address;
      isKnown_ = place.isKnown;
    }
  }
  ImageAddress(uint32_t original, uint32_t world) : address_(kRelease == Release::World ? world : original) {}

  operator uint32_t() const { return address_; }
  bool IsKnown() const { return isKnown_; }

 private:
  uint32_t address_;
  bool isKnown_ = true;
};

}  // namespace guest
