/*
 * Checks with the sample game's data that aircraft are still found when their listed kinds are
 * unusable, and that shields grow from one aircraft to the next.
 */
#include "title/game/player/flight_params.h"

#include <gtest/gtest.h>

#include <array>
#include <bit>

#include "title/engine/files/sample_game_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_tables.h"

namespace title {
namespace {

/// The first words of the aircraft are the scales of their models.
TEST(FlightParams, AircraftMayHaveUnknownKinds) {
  LoadSampleGame();
  const std::array kinds{PlayerAircraftParamOf(0), PlayerAircraftParamOf(1), PlayerAircraftParamOf(2)};
  // The bits of 1.5f make the integer 1,069,547,520, far above 42, the highest actor kind, so the
  // list is no longer believed.
  for (AircraftEntry& aircraft : aircraftTable) aircraft.actorKind = std::bit_cast<int32_t>(1.5f);
  EXPECT_EQ(kinds, (std::array{PlayerAircraftParamOf(0), PlayerAircraftParamOf(1), PlayerAircraftParamOf(2)}));
}

TEST(FlightParams, AircraftHaveTheShieldsOfTheTitle) {
  LoadSampleGame();
  EXPECT_LT(AircraftShieldOf(0), AircraftShieldOf(1));
  EXPECT_LT(AircraftShieldOf(1), AircraftShieldOf(2));
}

}  // namespace
}  // namespace title
