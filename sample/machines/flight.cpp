/*
 * Fills the title's area table and camera presets in one step, with the canyon for stages between
 * walls and the open sea for the rest, and lists the motions of blows from eight sides.
 */
#include "sample/machines/flight.h"

#include <cmath>
#include <numbers>

#include "sample/sample.h"
#include "sample/scenes/motions.h"
#include "sample/stages/stages.h"

namespace sample {
namespace {

const Step kFlight{"flight", [](Folder&) {
                     for (int stage = 0; stage < title::kStageCount; ++stage) {
                       title::areaTable[stage] = IsBetweenWalls(stage) ? kCanyon : kOpenSea;
                     }
                     *title::cameraPresets = kCameras;
                   }};

/// Away from a hit at this side, clockwise from the top, and back again.
Motion Blow(int side) {
  // A side is an eighth of a circle: side 2 gives x = 1 and y = 0, so a push of -2.5 along x.
  const float angle = float(side) * std::numbers::pi_v<float> / 4, x = std::sin(angle), y = std::cos(angle);
  return {26, {-2.5f * x, -2 * y, 0.8f}, {0, 0, 0}, {0, 0, 0}, {-12 * y, 8 * x, 32 * x}};
}

const Motions kBlows{{220, Blow(0)}, {221, Blow(1)}, {222, Blow(2)},
                     {223, Blow(3)}, {224, Blow(4)}, {225, Blow(5)},
                     {226, Blow(6)}, {227, Blow(7)}, {228, {34, {0, 3, 2}, {0, 0, 0}, {0, 0, 360}}}};

}  // namespace
}  // namespace sample
