// How the camera behind the player's aircraft follows it, for its own modules. See camera.h for the others.
#pragma once

#include "title/engine/math/vector.h"
#include "title/game/player/camera.h"

namespace title {

/// Rates are parts of what is left, for each update.
struct CameraPreset {
  f32 eyeDistance, eyeElevation;
  f32 centerY, centerX;            ///< of the picture
  f32 fov;                         ///< radians from top to bottom
  f32 lookSideGain, lookRiseGain;  ///< of the point that it looks at, in parts of the eye's offset from the aircraft
  f32 lookSideRate, lookRiseRate;
  f32 followRateH, followRateV;
  f32 maxLagV;
  f32 driftFactor;  ///< how far it stays behind in turns, times the stage's cruise speed
  f32 rollRate;
  f32 rollToLook;  ///< how much of the roll turns the point that it looks at
};
static_assert(sizeof(CameraPreset) == 60);

/// Where it is in a roll, from the aircraft. Sides are those of a roll to the left.
struct RollPose {
  f32 eyeSide, eyeRise;
  f32 lookSide, lookRise;
  u32 unused16[11];
};
struct CameraPresets {
  CameraPreset stages[2];
  RollPose roll;
};
static_assert(sizeof(CameraPresets) == 180);
extern const Static<CameraPresets> cameraPresets;

/// The field of view swings between two values until it comes to rest.
struct ViewPulse {
  float offset;  ///< now
  float from, to;
  float phase;  ///< of the way between them
};

struct ChaseCamera {
  CameraPreset preset;
  bool isPlaced;
  bool isRollLinked;  ///< it rolls with the aircraft

  Vec3 eye;
  Vec3 eyeOffset, lookOffset;              ///< from the aircraft
  Vec3 smoothEyeOffset, smoothLookOffset;  ///< what is shown
  float lookSide, lookRise;
  float roll, linkRoll;
  float easeTimer;  ///< frames until it follows as usual

  Vec3 pace;    ///< the aircraft's, without its jerks
  Vec3 aside;   ///< out of the way of walls
  float reach;  ///< the part of its way from the aircraft that is free

  Vec3 shake;  ///< angles that the eye swings by
  ViewPulse pulse;
};

/// Null without the camera's task.
ChaseCamera* ChaseCameraGet();
/// Lets the shake and the pulse fade.
void ParamTaskDecayShake(ChaseCamera& camera);

}  // namespace title
