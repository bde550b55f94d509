// How the sample game flies.
#pragma once

#include "title/game/player/chase_camera.h"
#include "title/game/player/flight_params.h"

namespace sample {

// Designated initialisers must keep the order in which AreaParams declares its fields, so a new
// value goes in its declared place. The canyon starts as a copy of this, so a change here reaches
// both areas unless the canyon sets that value itself.
inline const title::AreaParams kOpenSea{.slowSpeed = 684,
                                        .cruiseSpeed = 1080,
                                        .fastSpeed = 1872,
                                        .floor = 12,
                                        .ceiling = 240,
                                        .limitBand = 8,
                                        .lateralResponse = 0.14f,
                                        .verticalResponse = 0.13f,
                                        .climbGain = 0.8f,
                                        .maxVerticalStep = 5,
                                        .limitPitchDamping = 0.8f,
                                        .pitchGain = -0.5f,  // pushed forwards, the stick lifts the nose
                                        .yawGain = 0.45f,
                                        .bankGain = 0.65f,
                                        .aimLift = 60,
                                        .specialScale = 0.5f,
                                        .specialSpeedScale = 0.6f,
                                        .modeRate = 0.5f,
                                        .gestureMinHold = 3,
                                        .gestureMaxGap = 9,
                                        .gestureMinHoldSpecial = 3,
                                        .gestureMaxGapSpecial = 22,
                                        .rollDuration = 0.75f,
                                        .rollAmplitude = 9,
                                        .rollLateralScale = 1.4f,
                                        .rollLowerScale = 0.5f,
                                        .gestureEnabled = true,
                                        .scenePreset = 0};

/// Between walls.
inline const title::AreaParams kCanyon = [] {
  // The copy needs kOpenSea to be initialised first, which holds as long as it stands above in
  // this header. Slow speed and floor are kept, so the room between floor and ceiling shrinks from
  // 228 to 138, while the roll's amplitude drops from 9 to 6.
  title::AreaParams canyon = kOpenSea;
  canyon.cruiseSpeed = 936;
  canyon.fastSpeed = 1512;
  canyon.ceiling = 150;
  canyon.rollAmplitude = 6;
  canyon.scenePreset = 1;
  return canyon;
}();

// Also the base of kNearCamera, which overrides two of these values; a change to the others takes
// effect in both cameras.
inline const title::CameraPreset kWideCamera{.eyeDistance = 23,
                                             .eyeElevation = 0.19f,
                                             .fov = 0.95f,
                                             .lookSideGain = 0.75f,
                                             .lookRiseGain = 0.6f,
                                             .lookSideRate = 0.12f,
                                             .lookRiseRate = 0.25f,
                                             .followRateH = 0.07f,
                                             .followRateV = 0.28f,
                                             .maxLagV = 5,
                                             .driftFactor = 119,
                                             .rollRate = 0.016f,
                                             .rollToLook = 0.3f};
/// Stays closer, where there is less room.
inline const title::CameraPreset kNearCamera = [] {
  // Comes 4 nearer than the wide camera and follows at a horizontal rate of 0.1 in place of 0.07;
  // the rest stays equal.
  title::CameraPreset camera = kWideCamera;
  camera.eyeDistance = 19;
  camera.followRateH = 0.1f;
  return camera;
}();

// The order matters: the wide camera stands at place 0 and the near one at 1, the same numbers as
// the scenePreset of the open sea and the canyon.
inline const title::CameraPresets kCameras{{kWideCamera, kNearCamera},
                                           {.eyeSide = 0, .eyeRise = 4, .lookSide = 0, .lookRise = 3}};

}  // namespace sample
