/*
 * Checks that a container built before main already keeps its contents in guest memory.
 */
#include "title/core/containers.h"

#include <gtest/gtest.h>

#include "runtime/guest/memory.h"

namespace title {
namespace {

// A short text would lie inside the string object and have no block of its own to check.
const Map<String, Vector<int>> kMadeBeforeMain{{"a text that is too long to lie inside its string", {1, 2, 3}}};

TEST(Containers, LieInGuestMemoryFromTheFirstInitialiserOn) {
  const auto& [text, numbers] = *kMadeBeforeMain.begin();
  EXPECT_TRUE(guest::IsGuestMemory(text.data()));
  EXPECT_TRUE(guest::IsGuestMemory(&numbers[2]));
  EXPECT_EQ(numbers[2], 3);
}

}  // namespace
}  // namespace title
