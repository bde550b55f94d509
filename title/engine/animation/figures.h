// The figures of the scenes: people and machines that move by their joints, at most 24. Whoever makes one keeps it, and
// asks in each frame for it to run and to show.
#pragma once

#include "title/engine/animation/figure_attachment.h"
#include "title/engine/animation/figure_kinds.h"
#include "title/engine/animation/rig_pose.h"
#include "title/engine/core/containers.h"

namespace title {

/// Does nothing while the task lives.
void Task45Create();

constexpr int32_t kNoFigure = -1;
int32_t Task45KindFind(const char* name);
/// The resource bank of a kind. The number is kept in its range, as in SetKind.
int32_t Task45KindGetValue(int32_t kind);

class Task45Element {
 public:
  explicit Task45Element(const Skeleton& skeleton) : rig(skeleton) {}
  void Update();
  void Draw() const;

  void SetKind(int32_t kind);

  // One that is active runs and shows only in frames in which it is asked to.
  void SetActive(bool on) { isActive = on; }
  void SetRunRequest(bool on) { runs = on; }
  void SetShowRequest(bool on) { shows = on; }
  /// Whether it is left out when it is out of sight.
  void SetCulling(bool on) { isCulled = on; }
  /// Whether a shadow lies on the ground below it.
  void SetMarkerMode(bool on) { hasShadow = on; }
  /// Which of several parts it shows, for part group 0 or 1.
  void SetVariant(int32_t group, int32_t variant);
  void SetMatrix(const Matrix& matrix) { rig.placement = matrix; }

  void PlayMotion(int32_t motion);
  void SetMotionSpeed(float speed);
  // In frames of the motion. Below 0: no change.
  void SetSeek(float time);
  void SetEndPoint(float time);
  void SetRootMotion(bool on) { rig.hasRootMotion = on; }

  // What figures carry: at most three things. This game's carry none.
  bool Attach(const FigureAttachment& attachment);
  /// False when there is none with this key.
  bool Detach(uint32_t key);

  const FigureKind* kind = nullptr;  ///< null: there is nothing to draw
  Task45Rig rig;
  bool isActive = false, runs = false, shows = false;
  bool isFrozen = false, isShown = true, isCulled = true, isInView = false;
  bool hasShadow = true;
  uint32_t hiddenParts = 0;  ///< a bit for each: see FigurePart
  int32_t variants[2] = {};
  bool staysInPlace = false;  ///< whatever its motion says
  Vec3 position{}, angles{};
  Vec3 motionScale{1, 1, 1};
  Vec3 groundPoint{};
  Vector<FigureAttachment> attachments;

 private:
  void FollowMotion();
  bool TestView() const;
  void DrawParts() const;
  void DrawModel(const FigureModel& model) const;
  void DrawShadow() const;
};

/// Null when there are 24, and without the files.
Task45Element* Task45ElementCreate();
void Task45ElementDestroy(Task45Element* element);

}  // namespace title
