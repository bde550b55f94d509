/*
 * Keeps a camera behind the player's aircraft, with its whole state in one task's work record.
 * Each update either snaps the eye to its wanted place or lets the eye, the roll and the point
 * looked at approach theirs, as offsets from the aircraft. What is shown is a second, smoothed
 * pair of offsets, which a roll first bends into a pose of its own. The result is lifted off the
 * lowest height, shaken, led around walls and handed to the view, in that order. Blending and snap
 * requests only change the record, so they show with the next update.
 */
#include "title/game/player/chase_camera.h"

#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/approach.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/player/flight_params.h"
#include "title/game/player/player.h"
#include "title/game/session/stage_record.h"

namespace title {

const Static<CameraPresets> cameraPresets{0x8252F000};

namespace {

constexpr uint32_t kTag = TaskTag("CHAS");

constexpr float kEaseTime = 0.5f;  ///< seconds
constexpr float kEaseGain = 0.28f;

constexpr float kRestingDrive = 0.01f;
constexpr float kCollisionRate = 0.28f;  ///< upwards, while the aircraft touches something

// In a roll.
constexpr float kPoseUntil = 0.6f, kEyePoseRate = 0.08f, kLookPoseRate = 0.08f;
constexpr float kRollDone = 0.02f;

constexpr float kRoom = 2, kLeastRoom = 1.2f;  ///< between the eye and a wall
constexpr float kMostAside = 14;
constexpr float kPaceRate = 0.2f;
constexpr int kFramesAhead = 16;
constexpr float kReturnRate = 0.05f;  ///< once there is room again

Vec3 Turned(const Vec3& offset, float angle) {
  Matrix turn = Matrix::Identity();
  MatrixApplyRotateZ(turn, angle);
  return turn.TransformVector(offset);
}

/// Behind and above the aircraft, but not higher or lower than it may fly.
Vec3 WantedEye(const CameraPreset& preset, const Vec3& place) {
  const PlayerHeightBand band = PlayerGetHeightBand();
  const float height = std::min(std::max(+place.y, band.floor), band.ceiling);
  return {place.x, height + preset.eyeDistance * std::sin(preset.eyeElevation),
          place.z + preset.eyeDistance * std::cos(preset.eyeElevation)};
}

// Sets real and shown offsets alike and drops the lag, so nothing is left to ease after a jump. A
// roll that is linked stays linked.
void Snap(ChaseCamera& camera, const Vec3& place) {
  const CameraPreset& preset = camera.preset;
  camera.eye = WantedEye(preset, place);
  camera.eyeOffset = camera.smoothEyeOffset = camera.eye - place;
  camera.roll = PlayerGetControlAngles().z;
  camera.lookSide = 0;
  camera.lookRise = preset.lookRiseGain * preset.eyeDistance * std::sin(preset.eyeElevation);
  camera.lookOffset = camera.smoothLookOffset = Turned({0, camera.lookRise, 0}, camera.roll * preset.rollToLook);
  camera.reach = 1;
  camera.aside = {};
  camera.pace = PlayerGetMove();
  camera.isPlaced = true;
}

/// The faster the aircraft, the more closely it is followed.
float FollowFactor() {
  // Runs from slow / cruise at full brake to fast / cruise at full throttle. With speeds of 1, 2
  // and 3, a drive of -1 gives (2 - 1) / 2 = 0.5 and a drive of 1 gives 1.5. The cruise speed must
  // not be zero.
  const PlayerSpeeds speeds = PlayerGetSpeeds();
  const float drive = PlayerGetThrottle();
  if (std::abs(drive) < kRestingDrive) return 1;
  const float spread = drive < 0 ? speeds.cruise - speeds.slow : speeds.fast - speeds.cruise;
  return (speeds.cruise + spread * drive) / speeds.cruise;
}

void MoveEye(ChaseCamera& camera, const Vec3& place, float rate) {
  const CameraPreset& preset = camera.preset;
  const Vec3 wanted = WantedEye(preset, place);
  const float cruise = PlayerGetSpeeds().cruise * FrameGetStep() / SpeedUnit();  // as the stage has it
  Vec3& eye = camera.eye;
  // Pushes the eye against the sideways move before the approach pulls it back; where the two
  // balance is its lag in a steady turn. In a linked roll the wanted place overwrites this.
  eye.x -= PlayerGetMove().x * preset.driftFactor / cruise;
  if (camera.isRollLinked) {
    eye = wanted;
  } else {
    const float factor = FollowFactor() * rate;
    Approach(eye.y, wanted.y, PlayerGetCollided() ? kCollisionRate : preset.followRateV * factor);
    Approach(eye.x, place.x, preset.followRateH * factor);
  }
  eye.y = std::clamp<float>(eye.y, wanted.y - preset.maxLagV, wanted.y + preset.maxLagV);
  eye.z = wanted.z;
  camera.eyeOffset = eye - place;
}

void Follow(ChaseCamera& camera, const Vec3& place, float rate) {
  const CameraPreset& preset = camera.preset;
  // Here the eye keeps its last offset and is carried along rigidly, while the roll and the point
  // looked at go on approaching.
  if (StageRecStepAdvanced()) {
    camera.eye = place + camera.eyeOffset;
  } else {
    MoveEye(camera, place, rate);
  }
  Approach(camera.roll, PlayerGetControlAngles().z, preset.rollRate * rate);

  const Vec3 offset = camera.eye - place;
  Approach(camera.lookSide, preset.lookSideGain * offset.x, camera.isRollLinked ? 1 : preset.lookSideRate * rate);
  Approach(camera.lookRise, preset.lookRiseGain * offset.y, camera.isRollLinked ? 1 : preset.lookRiseRate * rate);
  camera.lookOffset = Turned({camera.lookSide, camera.lookRise, 0}, camera.roll * preset.rollToLook);
}

// Writes straight to the shown offsets and leaves their z alone. Ease() must not run in the same
// update, or it would pull them back; later it starts from wherever the pose has got to.
void TakeRollPose(ChaseCamera& camera, const PlayerRoll& roll, float rate) {
  const RollPose& pose = cameraPresets->roll;
  const float side = roll.radius < 0 ? 1 : -1;
  Approach(camera.smoothEyeOffset.x, side * pose.eyeSide, kEyePoseRate * rate);
  Approach(camera.smoothEyeOffset.y, pose.eyeRise, kEyePoseRate * rate);
  Approach(camera.smoothLookOffset.x, side * pose.lookSide, kLookPoseRate * rate);
  Approach(camera.smoothLookOffset.y, pose.lookRise, kLookPoseRate * rate);
}

// The pull grows as the timer runs out: at a rate of 1 it is 0.28 * 0.5 = 0.14 with half the time
// left and 0.28 at zero. The timer stands still while a roll takes its pose.
void Ease(ChaseCamera& camera, float rate) {
  camera.easeTimer = std::max(camera.easeTimer - rate, 0.f);
  const float left = camera.easeTimer / static_cast<float>(FrameScale(kEaseTime));
  const float part = std::clamp(kEaseGain * (1 - left) * rate, 0.f, 1.f);
  camera.smoothEyeOffset += (camera.eyeOffset - camera.smoothEyeOffset) * part;
  camera.smoothLookOffset += (camera.lookOffset - camera.smoothLookOffset) * part;
}

/// How far a height has to be lifted to stay above the lowest one, which it approaches softly.
float LiftAbove(float lowest, float height) {
  constexpr float kSoftPart = 3;
  const float above = height - lowest;
  if (above >= kSoftPart) return 0;
  const float soft = std::max(above + kSoftPart, 0.f);
  // At 3 above the lowest this is 36 / 12 - 3 = 0, at the lowest itself 9 / 12 = 0.75, so the lift
  // sets in smoothly. From 3 below on, soft is 0 and the height ends up exactly at the lowest.
  return soft * soft / (4 * kSoftPart) - above;
}

/// The eye, swung around the point that it looks at.
Vec3 ShakenEye(const ChaseCamera& camera, const Vec3& eye, const Vec3& look) {
  const Vec3 way = look - eye;
  Vec3 angles{};
  VecToAngles(way, &angles);
  Matrix turn = Matrix::Identity();
  MatrixApplyRotateY(turn, angles.y + camera.shake.y);
  MatrixApplyRotateX(turn, angles.x + camera.shake.x);
  return look + turn.TransformVector({0, 0, Length(way)});
}

/// Where the aircraft will be, along the walls that it meets.
Vec3 PlaceAhead(const Vec3& place, const Vec3& way) {
  const std::optional<Vec3> wall = CollideTestSegment(place + way, place);
  if (!wall) return place + way;
  const Vec3 normal = CollideGetLastHitNormal().value_or(Vec3{});
  // Brings the end point to kRoom before the wall's plane: from 3 behind it, the shift along the
  // normal is 2 + 3 = 5.
  const Vec3 slid = place + way + normal * (kRoom - Dot(place + way - *wall, normal));
  return CollideTestSegmentAny(place, slid) ? *wall - way * (kRoom / Length(way)) : slid;
}

/// Out of the corners between walls, too.
Vec3 PushOut(Vec3 eye, float room) {
  constexpr int kMostPushes = 3;
  for (int i = 0; i < kMostPushes; ++i) {
    const std::optional<Vec3> free = CollideSpherePush(eye, room);
    if (!free) break;
    eye = *free;
  }
  return eye;
}

/// How far the eye has to go sideways or up until no wall stands between it and the aircraft.
Vec3 WayAround(const Vec3& place, const Vec3& eye) {
  constexpr int kMostWalls = 4;
  Vec3 free = eye;
  for (int i = 0; i < kMostWalls; ++i) {
    const std::optional<Vec3> wall = CollideTestSegment(free, place);
    if (!wall) return PushOut(free, kRoom) - eye;
    const Vec3 normal = CollideGetLastHitNormal().value_or(Vec3{});
    const Vec3 aside{normal.x, normal.y, 0};
    const float depth = kRoom - Dot(free - *wall, normal), steepness = Dot(aside, aside);
    // A normal of {0.6, 0, 0.8} and a depth of 3 give a shift of 0.6 * 3 / 0.36 = 5 sideways,
    // which is 3 along the normal. A missing normal has a steepness of zero and ends the search
    // here, before the division.
    if (depth <= 0 || depth >= kMostAside * steepness) break;
    free += aside * (depth / steepness);
  }
  // Shifts made so far are dropped when no free line was found; ClearEye() then shortens the
  // distance instead.
  return {};
}

/// Takes the eye around walls between it and the aircraft, or else towards the aircraft. It starts before they are
/// there.
Vec3 ClearEye(ChaseCamera& camera, const Vec3& place, const Vec3& eye) {
  Approach(camera.reach, 1, kReturnRate);
  camera.aside = camera.aside * (1 - kReturnRate);
  const Vec3 move = PlayerGetMove();
  camera.pace += (move - camera.pace) * (PlayerGetCollided() ? kPaceRate : 1);
  const Vec3 scroll{move.x, 0, move.z};  // which the scenery still has before it in this frame
  const Vec3 now = place + scroll, way = eye - place;
  const float lastReach = camera.reach;
  // Takes 16, 14 and so on down to 2, then 1, which is the present. Each counts by 1 / frames, so
  // a wall met 15 moves ahead shifts the eye by a sixteenth now, and one already in the way by all
  // of it.
  for (int frames = kFramesAhead; frames > 0; frames -= frames > 2 ? 2 : 1) {
    const Vec3 start = frames > 1 ? PlaceAhead(now, camera.pace * static_cast<float>(frames - 1)) : now;
    const float part = 1 / static_cast<float>(frames);
    const Vec3 around = WayAround(start, start + way + camera.aside), free = way + camera.aside + around;
    camera.aside += around * part;
    const std::optional<Vec3> wall = CollideTestSegment(start + free, start);
    if (!wall) continue;
    const float reach = std::max(VecDistance(*wall, start) - kRoom, 0.f) / Length(free);
    // With a way of 20 and a wall 12 from its start, reach is (12 - 2) / 20 = 0.5; at 4 frames a
    // last reach of 1 becomes 0.875. Taking the smallest keeps several places ahead from adding
    // up.
    camera.reach = std::min(camera.reach, std::lerp(lastReach, reach, part));
  }
  const Vec3 free = now + (way + camera.aside) * camera.reach;
  return PushOut(free, kLeastRoom) - scroll;
}

void FollowRoll(ChaseCamera& camera, const PlayerRoll& roll) {
  // The square holds the catching up back at first: with a roll rate of 0.2 and half the roll done
  // it is 0.2 + 0.8 * 0.25 = 0.4.
  Approach(camera.linkRoll, roll.angle, std::lerp(+camera.preset.rollRate, 1.f, roll.progress * roll.progress));
  if (!roll.isOver || std::abs(camera.linkRoll - roll.angle) >= kRollDone) return;
  camera.isRollLinked = false;
  camera.linkRoll = 0;
}

void Update(ChaseCamera* work) {
  ChaseCamera& camera = *work;
  const Vec3 place = PlayerGetPosition();
  const float rate = PlayerGetSpecialScale();
  const PlayerRoll roll = PlayerGetRoll();
  if ((roll.isRolling || roll.isOver) && !PlayerIsDestroyed()) {
    // Set only as the link begins, or the easing would start over in each frame of the roll.
    if (!camera.isRollLinked) camera.easeTimer = static_cast<float>(FrameScale(kEaseTime));
    camera.isRollLinked = true;
  }

  if (camera.isPlaced) {
    Follow(camera, place, rate);
  } else {
    Snap(camera, place);
  }
  if (camera.isRollLinked && roll.progress < kPoseUntil) {
    TakeRollPose(camera, roll, rate);
  } else {
    Ease(camera, rate);
  }

  const float turn = camera.isRollLinked ? roll.angle : 0;
  Vec3 eye = place + Turned(camera.smoothEyeOffset, turn), look = place + Turned(camera.smoothLookOffset, turn);
  const PlayerHeightBand band = PlayerGetHeightBand();
  const float lowest = band.floor - band.limitBand;
  const float lift = LiftAbove(lowest, eye.y);  // a roll takes it below the aircraft
  eye.y += lift;
  look.y += lift;
  if (camera.isRollLinked) FollowRoll(camera, roll);

  const Vec3 shaken = ShakenEye(camera, eye, look);
  eye = ClearEye(camera, place, shaken);
  eye.y = std::max(+eye.y, lowest);
  // The point looked at moves by what the walls did to the eye, so they shift the view without
  // turning it, while the shake does turn it.
  ViewSetLookAt(eye, look + (eye - shaken), camera.roll + camera.linkRoll);
  // The shake fades after its use above, so a new one shows in full at first; the pulse is moved
  // on before it sets the field of view.
  ParamTaskDecayShake(camera);
  ViewSetFov(camera.preset.fov + camera.pulse.offset);
  ViewSetCenterOffset({camera.preset.centerX, camera.preset.centerY});
}

}  // namespace

ChaseCamera* ChaseCameraGet() { return TaskGetWork<ChaseCamera>(TaskFindByTag(kTag)); }

void ParamTaskCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateTagged<ChaseCamera>(
      kTag, TaskClass::Game, {.update = Update, .destroy = +[](ChaseCamera*) { ViewInitCurrent(); }});
  TaskSetRunFlags(task, runMode);
  if (task) *TaskGetWork<ChaseCamera>(task) = {.preset = cameraPresets->stages[0]};
}

void ParamTaskBlend(int32_t a, int32_t b, float t) {
  ChaseCamera* const camera = ChaseCameraGet();
  if (!camera) return;
  const auto values = [](int32_t preset) { return &cameraPresets->stages[preset > 0].eyeDistance; };
  f32* const result = &camera->preset.eyeDistance;
  for (size_t i = 0; i < sizeof(CameraPreset) / sizeof(f32); ++i) {
    // Treats the preset as a row of floats, so its fields must all stay f32 with eyeDistance
    // first. From 12 to 8, t = 0.25 gives 11. Starting from the tables, repeated calls do not add
    // up.
    result[i] = std::fma(values(b)[i] - values(a)[i], t, +values(a)[i]);
  }
}

void ParamTaskRequestSnap() {
  if (ChaseCamera* const camera = ChaseCameraGet()) camera->isPlaced = false;
}

bool ParamTaskIsRollLinked() {
  const ChaseCamera* const camera = ChaseCameraGet();
  return camera && camera->isRollLinked;
}

}  // namespace title
