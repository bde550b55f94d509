// The two releases of the title. A program runs one of them; addresses that differ are given for both.
#pragma once

#include <cstdint>

namespace guest {

enum class Release { Original, World };

/// Each program defines its own, as a constant: the addresses of its globals depend on it before `main` runs.
extern const Release kRelease;

/// A place in the title's image. The World release's is the same unless it is given.
class ImageAddress {
 public:
  constexpr ImageAddress(uint32_t original) : original_(original), world_(original) {}
  constexpr ImageAddress(uint32_t original, uint32_t world) : original_(original), world_(world) {}
  operator uint32_t() const { return kRelease == Release::World ? world_ : original_; }

 private:
  uint32_t original_, world_;
};

}  // namespace guest
