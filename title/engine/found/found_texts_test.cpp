#include "title/engine/found/found_texts.h"

#include <gtest/gtest.h>

#include "title/engine/found/empty_game_test_util.h"

namespace title {
namespace {

using FoundTextsTest = EmptyGame;

TEST_F(FoundTextsTest, AreFoundByTheirLengths) {
  constexpr uint32_t kFirst = 0x82010000, kSecond = 0x82590000;
  // A new object for each check, as one searches only once.
  const auto make = [] { return FoundTexts("words", {"a", "seven", "for"}); };
  EXPECT_STREQ(make()[1], "seven") << "without a game";
  Load();
  EXPECT_STREQ(make()[1], "seven") << "nowhere";
  Put(kFirst, "i\0\0\0eight\0\0\0far");
  EXPECT_STREQ(make()[0], "i");
  EXPECT_STREQ(make()[2], "far");
  EXPECT_EQ(make().Next(), nullptr);
  // The lengths 3, 5 and 1 match only from the last to the first.
  Put(kSecond, "few\0eight\0\0\0I\0\0");
  EXPECT_STREQ(make()[2], "for") << "in two places";
  Put(kFirst, "i\0\0\0nine\0\0\0\0far");
  EXPECT_STREQ(make()[2], "few") << "in reverse";
  // "flames" takes 8 bytes and so ends where "few" begins.
  Put(kSecond - 16, "\0\0\0\0\0\0\0\0flames\0");
  EXPECT_STREQ(make().Next(), "flames");
}

}  // namespace
}  // namespace title
