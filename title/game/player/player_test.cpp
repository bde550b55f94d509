/*
 * Checks the functions of player.h on the shared `playerRecords`, above all with numbers that are
 * out of range. Each test begins with PlayerRecordsInit, because the records outlive a test.
 */
#include "title/game/player/player.h"

#include <gtest/gtest.h>

#include <tuple>

#include "title/engine/world/player_flight.h"
#include "title/game/player/player_record.h"

namespace title {
namespace {

// Numbers are clamped to 0 and 1: 2 and 5 mean the second player, -7 the first. The differing x
// tells which record answered.
TEST(Player, AnyNumberIsOneOfTwoPlayers) {
  PlayerRecordsInit(2);
  EXPECT_EQ(PlayerGetIndex(), 1);
  playerRecords[0].position = {1, 0, 0};
  playerRecords[1].position = {2, 0, 0};
  for (const auto& [player, x] : {std::pair{0, 1}, {1, 2}, {5, 2}, {-7, 1}, {kCurrentPlayer, 2}}) {
    EXPECT_EQ(PlayerGetPosition(player).x, x) << player;
  }
  EXPECT_TRUE(PlayerIsCurrent(kCurrentPlayer));
  EXPECT_FALSE(PlayerIsCurrent(0));
}

TEST(Player, AnyNumberIsAnAircraftItsColorsAndAStage) {
  PlayerRecordsInit(0);
  for (const auto& [number, aircraft, colors] : {std::tuple{-1, 0, 0}, {1, 1, 1}, {9, 2, 4}}) {
    PlayerSetAircraftChoice(0, number);
    PlayerSetVariantChoice(0, number);
    EXPECT_EQ(PlayerGetAircraftChoice(0), aircraft);
    EXPECT_EQ(PlayerGetVariantChoice(0), colors);
  }
  // Unlike the choices above, a stage past the end falls back to the first entry, not to the last.
  for (const int32_t stage : {-1, int32_t{kStageCount}}) EXPECT_EQ(&AreaParamsOf(stage), &areaTable[0]) << stage;
}

TEST(Player, ANameHasSevenCharacters) {
  PlayerRecordsInit(0);
  PlayerSetName(0, "12345678");
  EXPECT_STREQ(PlayerGetName(0), "1234567");
  // The shorter name must leave nothing of the longer one behind.
  PlayerSetName(0, "AB");
  EXPECT_STREQ(PlayerGetName(0), "AB");
}

TEST(Player, AFlightThatTheTitleShowsLeavesHisPlaceFree) {
  PlayerRecordsInit(0);
  PlayerLocalReset();
  EXPECT_NE(PlayerCurrent().statusBits, 0u);
  EXPECT_FALSE(PlayerAnyActive());
  PlayersClearOut();
  EXPECT_EQ(PlayerCurrent().statusBits, 0u);
}

}  // namespace
}  // namespace title
