/*
 * Gives the two players positions with an x of 1 and 2, and checks whose is returned by default
 * and by number.
 */
#include "title/engine/world/player_flight.h"

#include <gtest/gtest.h>

namespace title {
namespace {

TEST(PlayerFlight, IsThatOfThePlayerWhoIsAskedFor) {
  // Static, because PlayersSetFlights keeps their addresses beyond this test.
  static const PlayerFlight first{.position = {1, 0, 0}}, second{.position = {2, 0, 0}};
  for (const int current : {0, 1}) {
    PlayersSetFlights(first, second, current);
    EXPECT_EQ(PlayerGetPosition().x, 1 + current);
    EXPECT_EQ(PlayerGetPosition(0).x, 1);
    EXPECT_EQ(PlayerGetPosition(1).x, 2);
    EXPECT_TRUE(PlayerIsCurrent(current));
    EXPECT_FALSE(PlayerIsCurrent(1 - current));
  }
}

}  // namespace
}  // namespace title
