/*
 * Checks that a Held releases its pointer exactly once, also after moves and replacement. Release
 * records what it is given.
 */
#include "title/engine/core/held.h"

#include <gmock/gmock.h>

#include <vector>

namespace title {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<s32*> released;

void Release(Ptr<s32>& number) {
  // Emptied holders call this too, when they end or are assigned to.
  if (number) released.push_back(number);
  number = nullptr;
}
using HeldNumber = Held<s32, Release>;

TEST(Held, GivesBackOnceWhatItHoldsLast) {
  s32 first{}, second{};
  {
    HeldNumber held, other = &first;
    EXPECT_FALSE(held);
    held = std::move(other);
    EXPECT_FALSE(other);
    EXPECT_EQ(held, &first);
    EXPECT_THAT(released, IsEmpty());
    // The pointer becomes a temporary Held, and moving that in releases `first`.
    held = &second;
    EXPECT_THAT(released, ElementsAre(&first));
    HeldNumber moved = std::move(held);
    EXPECT_EQ(moved.get(), &second);
    EXPECT_THAT(released, ElementsAre(&first));
  }
  EXPECT_THAT(released, ElementsAre(&first, &second));
}

}  // namespace
}  // namespace title
