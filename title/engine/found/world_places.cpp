#include "title/engine/found/world_places.h"

#include <algorithm>
#include <iterator>

#include "runtime/guest/release.h"

namespace title {
namespace {

/// A stretch of the original's data that the World release holds in one piece, so many bytes higher.
struct Stretch {
  uint32_t first, last;
  int32_t shift;
};

constexpr Stretch kStretches[] = {
    {0x82000000, 0x82001400, 0},       //
    {0x820018C8, 0x82001C30, -0x10},   //
    {0x82001FE0, 0x82002094, -0x10},   //
    {0x820022A0, 0x820023C0, -0x0C},   //
    {0x82002828, 0x82019FD8, -0x10},   //
    {0x82019FE0, 0x8201A000, -0x14},   //
    {0x8201A008, 0x8201A66C, -0x18},   //
    {0x8201E0F0, 0x8201E128, -0x20},   //
    {0x8201E8A4, 0x8201F4F4, 8},       //
    {0x8201F534, 0x820266E4, -0x20},   //
    {0x820266E8, 0x82026720, -0x1C},   //
    {0x82026724, 0x82027518, -0x20},   //
    {0x82510000, 0x82557E20, 0},       // tables
    {0x8394C388, 0x84AE38DC, -0x240},  // globals
};

/// Constants that the World release holds far from their neighbours.
struct Exception {
  uint32_t original, world;
};
constexpr Exception kExceptions[] = {
    {0x82001774, 0x82001780}, {0x82001784, 0x820017BC}, {0x82001D08, 0x82001D24}, {0x8201A6A0, 0x820266C8}};

/// The first stretch that doesn't end before the address.
const Stretch* StretchFrom(uint32_t original) {
  return std::ranges::lower_bound(kStretches, original, {}, &Stretch::last);
}

}  // namespace

WorldGap WorldGapAt(uint32_t original) {
  const Stretch* const next = StretchFrom(original);
  const int before = std::prev(next)->shift;
  return next == std::end(kStretches) ? WorldGap{UINT32_MAX, before, before}
                                      : WorldGap{next->first, before, next->shift};
}

}  // namespace title

std::optional<uint32_t> guest::WorldAddress(uint32_t original) {
  using namespace title;
  for (const Exception& exception : kExceptions) {
    if (exception.original == original) return exception.world;
  }
  const Stretch* const stretch = StretchFrom(original);
  if (stretch == std::end(kStretches) || original < stretch->first) return {};
  return original + uint32_t(stretch->shift);
}
