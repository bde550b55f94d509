// Events in which targets fly ahead of the player, through more than one stage: a wave in each.
#pragma once

#include "title/game/events/event_slots.h"

namespace title {

struct Task8Target {
  int32_t id = -1;  ///< of the entry
  bool isLost = false;
  int32_t durability = 0, fullDurability = 0;
  Vec3 position{}, fromPlayer{};
  Vec3 formation{};  ///< where it flies, from its path
};

/// How targets keep their place. They fall back while the player speeds up, and follow him to the side.
struct FormationParams {
  f32 side, height, ahead;
  f32 special;  ///< what is left of both in the special mode
  f32 step;     ///< back to its place
  f32 place;

  // At the start of a wave.
  f32 distanceShare;  ///< of its distance at the end of the wave before
  f32 distance, lookAhead;
};
static_assert(sizeof(FormationParams) == 36);
inline const Static<FormationParams> pursuitFormation{0x8253647C}, escortFormation{0x825366E0};

/// Further states of a pursuit.
enum PursuitState : int32_t { kTargetsLeave = 21, kTargetsAreGone = 22, kAwaitsStage = 23, kSaysResult = 52 };

class PursuitEvent : public Task8Slot {
 protected:
  PursuitEvent(int32_t entryKind, size_t targetCount, const FormationParams& formation);

  /// An update until the targets of a wave are there.
  void StepBeginning();
  virtual bool CanStart() = 0;
  /// Called until all targets of the wave are there. `isFirst`: the event begins with it.
  virtual void StartWave(bool isFirst) = 0;

  /// Finds all targets of a wave.
  bool TakeTargets();
  /// `notesDistance`: by which the next wave begins.
  void RefreshTargets(bool notesDistance);
  void ReleaseTargets();
  void SteerTargets();
  /// False once they have faded out.
  bool FadeTargets();

  /// Its result follows, unless the partner's machine has yet to tell it.
  void Conclude() {
    if (!IsJudgedByPartner()) state = kEventResult;
  }
  /// When the partner's machine has told how it ended.
  void TakePartnersGrade();
  EventGrade GradeByTime(float time, float bestTime) const;
  void End();

  /// Whether the targets come no more.
  bool IsLastWave() const;
  /// Whether the stage ends, and none of the targets will come any more.
  bool IsStageOver() const;
  int32_t CountEntries() const;

  const int32_t entryKind_;
  const FormationParams& formation_;
  Vector<Task8Target> targets_;
  int32_t wave_ = 0;
  int32_t stage_;  ///< in which the wave began
  bool hasBegun_ = false, isWon_ = false;
  float aside_ = 0;  ///< how far ahead of their place they are when they leave

  float fade_ = 1;
  bool isFading_ = false;
  bool keepsDamage_ = false;  ///< from the wave before
  bool isBehind_ = false;
};

}  // namespace title
