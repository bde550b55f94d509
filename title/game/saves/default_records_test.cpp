/*
 * Checks against the sample game that the first table comes from the title's loaded data and not
 * from the built-in names.
 */
#include "title/game/saves/default_records.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <span>

#include "title/engine/files/sample_game_test_util.h"

namespace title {
namespace {

TEST(DefaultRecords, AreThoseOfTheTitlesData) {
  LoadSampleGame();
  const RecordTable table = DefaultRecords().tables[0];
  const std::span<const uint8_t> image = guest::LoadedImage();
  // The table has to be found byte for byte in the image.
  const auto place = std::ranges::search(image, std::as_bytes(std::span(&table, 1)),
                                         [](uint8_t left, std::byte right) { return left == uint8_t(right); });
  ASSERT_FALSE(place.empty());
  // The image itself is changed, so the second call shows the new name only if the rows are read
  // from there.
  std::strcpy(reinterpret_cast<char*>(const_cast<uint8_t*>(place.data())), "YOU");
  EXPECT_STREQ(DefaultRecords().tables[0].entries[0].names[0], "YOU");
}

}  // namespace
}  // namespace title
