// Plays the motions of a figure, one after the other, on a skeleton of its own.
#pragma once

#include <optional>

#include "title/engine/animation/motion_script.h"
#include "title/engine/animation/pose.h"
#include "title/engine/animation/rig_files.h"

namespace title {

struct Task45Layer {
  explicit Task45Layer(const Skeleton& skeleton) : pose(skeleton) {}

  /// Starts a motion in the next update, and plays it once. The one that is playing goes on.
  void RequestMotion(int32_t motion);
  /// Does nothing before the first motion.
  void Update();

  Pose pose;
  bool isPosed = false;

  int32_t motion = kNoMotionId;
  std::optional<int32_t> nextMotion;
  float time = 0, endTime = 0, length = 0;  ///< in frames of the motion
  float speed = 1, timeScale = 1;
  bool loops = true;
  bool hasStarted = false, hasEnded = false;  ///< in this update; one that loops starts again

  // Asked for once. Below 0: not at all.
  std::optional<float> seek, newEnd;
  bool endsByScript = false;  ///< at the frame that the motion's script says

  MotionScript script;

  /// PoseFlag bits. With kPoseKeeps and kPoseBlends the figure goes over from what it shows to what the motion says.
  uint32_t blending = 0;
  float blendIn = 0, blendTime = 1;
  float keptYaw = 0;
  PoseTarget targets[4] = {};

 private:
  bool StartMotion();
  void Advance();
  void MoveTo(float newTime);
  void TakeRequests();
};

}  // namespace title
