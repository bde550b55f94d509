/*
 * Moves a figure's motion on with each Update() and poses the skeleton from it. An update either
 * starts the motion asked for or advances the current one, then applies a new end or a seek,
 * poses, and lets the script's events happen. The script starts only after the requests have been
 * taken, so an end frame that it sets counts from the next update on.
 */
#include "title/engine/animation/motion_layers.h"

#include <algorithm>
#include <cmath>

#include "title/engine/core/time_scale.h"

namespace title {
namespace {

const Constant<int32_t> kBlendedRoot{0x82026654, 0}, kBlendedYaw{0x82026658, 0};

// These hold for a single pose update. kPoseBlends isn't among them: it stays until Advance() has
// brought blendIn above 1.
constexpr uint32_t kOnceOnly = 0x1 | kPoseKeeps | kPoseTurnsKept | kPoseTakesHeight;

}  // namespace

void Task45Layer::RequestMotion(int32_t wanted) {
  if (motion == wanted) return;
  nextMotion = wanted;
  loops = hasEnded = false;
  speed = 1;
}

void Task45Layer::Update() {
  if (nextMotion) {
    if (!StartMotion()) return;
  } else {
    if (motion == kNoMotionId) return;
    Advance();
  }
  TakeRequests();
  pose.Update(
      time, {.flags = blending, .weight = blendIn, .yaw = keptYaw, .rootJoint = kBlendedRoot, .yawJoint = kBlendedYaw},
      targets);
  for (PoseTarget& target : targets) target.flags = 0;
  if (hasStarted) script.Start(motion);
  script.RunEvents(time);
  blending &= ~kOnceOnly;
  isPosed = true;
}

/// A number that the file doesn't have means its last motion.
bool Task45Layer::StartMotion() {
  const int32_t wanted = *nextMotion & 0xFFFF;
  nextMotion.reset();
  const RigMotionFile* const file = FigureMotionData();
  if (!file || file->count < 1) return false;
  const int32_t number = std::min(wanted, file->count - 1);
  const PoseClip* const clip = file->motions[number];
  if (!clip) return false;

  motion = number;
  pose.BindClip(*clip);
  time = 0;
  endTime = length = float(pose.FrameCount());
  hasStarted = true;
  hasEnded = false;
  // Otherwise TakeRequests() could cut the new motion at the end frame of the old one's script.
  script.endFrame.reset();
  return true;
}

void Task45Layer::Advance() {
  MoveTo(time + timeScale * TimeScaleGet() * speed);
  if (!(blending & kPoseBlends)) return;
  // From 0, with speed 1 and blendTime 8, the weight is 1 after 8 steps, and the ninth ends the
  // blend.
  blendIn += std::abs(speed / blendTime);
  if (blendIn <= 1) return;
  blending &= ~kPoseBlends;
  blendIn = 0;
}

void Task45Layer::MoveTo(float newTime) {
  const bool isPast = newTime > endTime, isBefore = newTime < 0;
  hasEnded = isPast || isBefore;
  hasStarted = hasEnded && loops;
  if (!hasStarted) {
    time = isPast ? endTime : isBefore ? 0 : newTime;
  } else if (endTime <= 0) {
    time = 0;
  } else {
    // With endTime 30, 31 becomes 1 and -2 becomes 28, but 60 becomes 30 instead of 0.
    time = std::fmod(newTime, endTime);
    if (time < 0 || (isPast && time == 0)) time += endTime;
  }
}

void Task45Layer::TakeRequests() {
  if (endsByScript && script.endFrame) {
    newEnd = script.endFrame;
    endsByScript = false;
  }
  if (newEnd >= 0.f) {
    endTime = std::min(*newEnd, length);
    time = std::min(time, endTime);
  }
  // Comes after the new end, so that a seek can't go past it. An empty request compares as less
  // than 0 and is skipped.
  if (seek >= 0.f) time = std::min(*seek, endTime);
  newEnd.reset();
  seek.reset();
}

}  // namespace title
