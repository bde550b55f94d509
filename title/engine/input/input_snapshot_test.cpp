/*
 * Checks that a claim by 7 fails while 5 is the owner and goes through once a claim of 0 has freed
 * the snapshot.
 */
#include "title/engine/input/input_snapshot.h"

#include <gtest/gtest.h>

namespace title {
namespace {

TEST(InputSnapshot, HasOneOwnerAtATime) {
  InputSnapshotReset();
  EXPECT_EQ(InputSnapshotClaim(5), 5);
  EXPECT_EQ(InputSnapshotClaim(7), 5);
  EXPECT_EQ(InputSnapshotClaim(0), 0);
  EXPECT_EQ(InputSnapshotClaim(7), 7);
}

}  // namespace
}  // namespace title
