// For tests of the flight: the player is in the air over the open sea, with the camera behind him.
#pragma once

#include "sample/machines/flight.h"
#include "title/game/player/player_test_util.h"

namespace title {

class FlightTest : public PlayerTest {
 protected:
  FlightTest() {
    std::ranges::fill(areaTable, sample::kOpenSea);
    *cameraPresets = sample::kCameras;
    TakeOff();
  }

  void TakeOff(int32_t aircraft = 0) {
    player_.aircraftChoice = aircraft;
    PlayerCreateTasks(0);
    ParamTaskCreate(0);
    RunFrames(2);
  }
  /// From -1 to 1: to the right, and upwards.
  void Steer(float x, float y = 0) {
    controller_.Move(SDL_CONTROLLER_AXIS_LEFTX, static_cast<int16_t>(32767 * x));
    controller_.Move(SDL_CONTROLLER_AXIS_LEFTY, static_cast<int16_t>(-32767 * y));
  }
  void Throw(float side) {
    Steer(side);
    RunFrames(6);
    Steer(-side);
    RunFrames(4);
    Steer(0);
  }
};

}  // namespace title
