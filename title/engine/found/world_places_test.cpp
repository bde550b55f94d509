/*
 * Checks WorldAddress() against known pairs of addresses, and that it gives nothing where no rule
 * covers an address.
 */
#include "title/engine/found/world_places.h"

#include <gtest/gtest.h>

#include "title/engine/core/guest.h"

namespace title {
namespace {

TEST(WorldPlaces, FollowFromTheOriginals) {
  // A stretch includes its last address: 0x82001C30 ends one that lies 0x10 lower, so it becomes
  // 0x82001C20. The last two pairs lie in no stretch and come from the exceptions.
  const uint32_t known[][2] = {{0x820012B8, 0x820012B8}, {0x82001C30, 0x82001C20}, {0x820022A0, 0x82002294},
                               {0x8200237C, 0x82002370}, {0x82003370, 0x82003360}, {0x82008C1C, 0x82008C0C},
                               {0x82013940, 0x82013930}, {0x82019FE4, 0x82019FD0}, {0x8201A008, 0x82019FF0},
                               {0x82530E10, 0x82530E10}, {0x8201A114, 0x8201A0FC}, {0x8201E128, 0x8201E108},
                               {0x8201F288, 0x8201F290}, {0x8201F4F4, 0x8201F4FC}, {0x8201F534, 0x8201F514},
                               {0x820250B8, 0x82025098}, {0x82027518, 0x820274F8}, {0x825371F0, 0x825371F0},
                               {0x8394C540, 0x8394C300}, {0x82001774, 0x82001780}, {0x8201A6A0, 0x820266C8}};
  for (const auto& [original, world] : known) {
    EXPECT_EQ(WorldAddress(original), world) << std::hex << original;
  }
  // These lie between stretches. 0x82001778 is just 4 bytes behind an exception, which holds for
  // its one address alone.
  for (const uint32_t unknown : {0x82001778u, 0x820023D0u, 0x8201E130u, 0x8208CCD4u, 0x82565120u}) {
    EXPECT_EQ(WorldAddress(unknown), std::nullopt) << std::hex << unknown;
  }
}

}  // namespace
}  // namespace title
