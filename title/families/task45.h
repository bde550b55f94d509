// The figures of the scenes: people and machines that move by their joints, at most 24. Whoever makes one keeps it, and
// asks in each frame for it to run and to show.
#pragma once

#include <cstdint>
#include <optional>

#include "title/core/containers.h"
#include "title/families/rig_files.h"
#include "title/transform/pose.h"

namespace title {

/// Does nothing while the task lives.
void Task45Create();
void Task45FilesLoad();
bool Task45FilesBusy();
void Task45FilesRelease();

// Of the files, while they are loaded. Null without them.
const RigFile* Task45RigData();
const RigMotionFile* Task45MotionData();
constexpr int32_t kNoMotionId = -1;
/// The motion that the scenes know by a name.
int32_t Task45FindBlockEntry(const char* name);

constexpr int32_t kNoFigure = -1;
int32_t Task45KindFind(const char* name);
/// The resource bank of a kind.
int32_t Task45KindGetValue(int32_t kind);

/// Plays motions on a skeleton of its own.
struct Task45Layer {
  explicit Task45Layer(const Skeleton& skeleton) : pose(skeleton) {}
  /// Starts the motion that was asked for, or goes on with the last one.
  void Update();

  Pose pose;
  bool isPosed = false;

  int32_t motion = kNoMotionId;
  std::optional<int32_t> nextMotion;
  float time = 0, speed = 1;  ///< in frames of the motion
  float endTime = 0, length = 0;
  std::optional<float> seek, newEnd;  ///< times that were asked for
  bool loops = true;
  bool hasWrapped = false, hasEnded = false;  ///< in this update

  float blendIn = 0, blendTime = 1;
  PoseTarget targets[4] = {};
};

constexpr int32_t kRigSlotCount = 23;

/// A figure's pose: some of its parts follow the one layer, the others the other.
struct Task45Rig {
  explicit Task45Rig(const Skeleton& skeleton) : layers{Task45Layer{skeleton}, Task45Layer{skeleton}} {}
  /// The matrix stack holds the figure's place.
  void Update();

  Task45Layer layers[2];
  bool hasRootMotion = true;  ///< the figure moves on with its motion
  Matrix placement = Matrix::Identity();

  // Both in the figure's space and in the world.
  Matrix slots[kRigSlotCount], placedSlots[kRigSlotCount];
  Matrix root, placedRoot;
  Vec3 rootPosition, placedRootPosition;
  Vec3 rootStep, placedRootStep;
  Vec3 rootAngles, placedRootAngles;
};

enum class GroundMark : int8_t { None, Shadow, Second, Third };

class Task45Element {
 public:
  explicit Task45Element(const Skeleton& skeleton) : rig(skeleton) {}
  void Update();
  void Draw();

  void SetKind(int32_t kind);

  // One that is active runs and shows only in frames in which it is asked to.
  void SetActive(bool on) { isActive = on; }
  void SetRunRequest(bool on) { runs = on; }
  void SetShowRequest(bool on) { shows = on; }
  /// Whether it is left out when it is out of sight.
  void SetCulling(bool on) { isCulled = on; }
  void SetMarkerMode(GroundMark mark) { groundMark = mark; }
  /// Which of several parts it shows, for part group 0 or 1.
  void SetVariant(int32_t group, int32_t variant);
  void SetMatrix(const Matrix& matrix);

  void PlayMotion(int32_t motion);
  void SetMotionSpeed(float speed);
  void SetSeek(float time);
  void SetEndPoint(float time);
  void SetRootMotion(bool on) { rig.hasRootMotion = on; }

  int32_t kind = kNoFigure;
  Task45Rig rig;
  bool isActive = false, runs = false, shows = false;
  bool isShown = true, isCulled = true, isInView = false;
  GroundMark groundMark = GroundMark::Shadow;
  int32_t variants[2] = {};
  Vec3 position{}, angles{};
  Vec3 motionScale{1, 1, 1};
  Matrix placement = Matrix::Identity();
};

/// Null when there are 24, and without the files.
Task45Element* Task45ElementCreate();
void Task45ElementDestroy(Task45Element* element);

}  // namespace title
