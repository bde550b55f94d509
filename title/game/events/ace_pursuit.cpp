// The event in which the player hunts an ace. It still burns where it was hit when it comes back in the next stage.
#include <algorithm>

#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/math/random.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/pursuit_event.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

// wave_ 0 is flown in the first stage and wave_ 1 in the next one; fires_, hints_ and seconds_
// outlast the change between them. Update clears leaves_ and holdsResult_, the step for the
// current state sets them again, and Update acts on them after the switch.
class AcePursuit : public PursuitEvent {
 public:
  AcePursuit() : PursuitEvent(kAce, 1, *pursuitFormation) {}
  void Update() override;

 private:
  static constexpr size_t kFireLimit = 4;

  bool CanStart() override;
  void StartWave(bool isFirst) override;
  void PlaceTarget(float distance);
  void Chase();
  void EndWave();
  void SayHint();
  void LeaveStep();
  void AwaitStage();
  void Decide();
  bool HasLeft() const;

  Vector<Vec3> fires_;
  bool lightsFires_ = false, isSteered_ = false;
  bool leaves_ = false, holdsResult_ = false;  ///< in this update
  float seconds_ = 0;                          ///< of the last wave
  uint32_t hints_ = 0;                         ///< a bit for each wave
};

constexpr int32_t kFirstStages[] = {kArchipelagoStage, kOuterIslandsStage};
const Constant<float> kBestTime{0x82001350, 15};
const Constant<float> kComesFrom{0x8201A684, -800}, kHasLeft{0x82009910, -1000}, kLeavingSpeed{0x82001BA8, 100};
const Constant<float> kFirstHint{0x8201A66C, 800}, kHint{0x82008C10, 50};
// Where it counts as near.
const Constant<float> kNearWidth{0x820250B8, 0.5f}, kNearMargin{0x8200992C, 1500};
const Constant<float> kNearBehind{0x82008C10, 50}, kNearAhead{0x8201A668, -500};

bool AcePursuit::CanStart() {
  // The event over in either first stage means there is nothing left to hunt, so it ends without a
  // wave.
  if (std::ranges::any_of(kFirstStages, Task8StageEventFlag)) {
    state = kEventEnds;
    return false;
  }
  // Joining comes before the check of the progress, since it can also move clock up to the
  // partner's, from which seconds_ is taken below. Who joins a running event needn't have reached
  // start.
  const bool hasPartnerBegun = JoinPartner();
  if (!hasPartnerBegun && PlayerGetProgress() < start) return false;
  if (GameStateGetStage() == kStormStage) {
    wave_ = 1;
    if (hasPartnerBegun) seconds_ = FrameScaleFloat(clock);
  }
  return true;
}

void AcePursuit::PlaceTarget(float distance) {
  Task8Target& target = targets_[0];
  const float depth = formation_.distanceShare * distance;
  // A steered target carries its whole distance in the offset. Otherwise the offset is zero and
  // the target itself is advanced, measured from the player's z. Ahead is negative z, so a
  // negative distance puts it further away.
  target.formation = {0, 0, isSteered_ ? formation_.distance + depth : 0};
  StageObjSetOffset(target.id, target.formation);
  if (!isSteered_) StageObjAdvanceToDistance(target.id, PlayerGetPosition().z + formation_.lookAhead + depth);
}

void AcePursuit::StartWave(bool isFirst) {
  targets_[0].isLost = false;
  // While no target can be taken the state stays as it is, and only the end of the stage concludes
  // the event.
  if (!TakeTargets()) {
    if (IsStageOver()) Conclude();
    return;
  }
  isSteered_ = !GameStateGetStageByte(stage_);
  isMissed = false;
  if (wave_ == 0) {
    PlayCueList(pursuitCues->start);
  } else if (isFirst) {
    PlaceTarget(kComesFrom);
  } else {
    PlaceTarget(targets_[0].fromPlayer.z);
    // The damage and the fires belong together: Chase puts the points that EndWave kept back on
    // the new actor.
    keepsDamage_ = lightsFires_ = true;
  }
  state = kEventRuns;
}

void AcePursuit::SayHint() {
  const float progress = PlayerGetProgress();
  // One bit for each wave: after the first hint hints_ is 1, so 1 >> 1 & 1 is 0 and wave 1 may
  // still have its own.
  if (hints_ >> wave_ & 1 || progress < (wave_ == 0 ? kFirstHint : kHint)) return;
  hints_ |= 1u << wave_;
  if (wave_ > 0) {
    PlayCueList(pursuitCues->nextStage[RandIntRange(0, 2)]);
  } else if (StageObjGetMarkerVisible(targets_[0].id)) {
    PlayCueList(pursuitCues->inSight[RandIntRange(0, 1)]);
  } else {
    PlayCueList(pursuitCues->outOfSight);
  }
}

void AcePursuit::EndWave() {
  ReleaseTargets();
  // The list is opened to its limit so that the points can be copied into it, then cut to the
  // number that was copied.
  fires_.resize(kFireLimit);
  fires_.resize(size_t(ActorCopyPointsA(StageObjGetActor(targets_[0].id), fires_)));
  // Until the result is active the state stays kEventRuns, so the next update comes through here
  // again and the fires are copied anew.
  if (!StageRecResultActive()) return SayHint();
  holdsResult_ = true;
  if (IsLastWave()) return Conclude();
  ++wave_;
  isFading_ = true;
  state = kTargetsLeave;
}

void AcePursuit::Chase() {
  // The actor may not be there yet, so lightsFires_ stays set until it is, and then the fires are
  // added just once.
  if (Actor* const actor = StageObjGetActor(targets_[0].id); actor && lightsFires_) {
    ActorAddPointsB(actor, fires_);
    lightsFires_ = false;
  }
  if (wave_ == 1) seconds_ += FrameScaleFloat(rate);
  if (StageGetWorkU16() > 0 && !IsJudgedByPartner()) {
    isWon_ = true;
    ReleaseTargets();
    state = kEventResult;
  } else if (IsStageOver()) {
    EndWave();
  } else {
    SayHint();
  }
}

bool AcePursuit::HasLeft() const {
  // With a display 1280 wide the target is near up to 1280 * 0.5 + 1500 = 2140 to either side.
  // Taking aside_ off z undoes the shift that Update adds to a steered target: z = -1300 with
  // aside_ = -1000 counts as -300, which is near.
  const float width = float(DisplayGetWidth()) * kNearWidth + kNearMargin;
  const Vec3 place = StageObjGetProjected(targets_[0].id).value_or(Vec3{});
  return targets_[0].id < 0 || !(std::abs(place.x) < width && place.z < kNearBehind && place.z - aside_ > kNearAhead);
}

void AcePursuit::LeaveStep() {
  holdsResult_ = leaves_ = true;
  if (aside_ > kHasLeft || isFading_) return;
  // This has to be asked before the id is cleared, because HasLeft takes a negative id as gone.
  isMissed = HasLeft();
  targets_[0].id = -1;
  // Update would otherwise shift aside_ again right after it is set back to zero.
  leaves_ = false;
  aside_ = 0;
  state = kAwaitsStage;
  AwaitStage();
}

/// It has escaped when neither player can follow it.
void AcePursuit::AwaitStage() {
  const bool canPartnerFollow = GameStateCheckTask31Gate() && !GetPartners().isMissed;
  if (isMissed && !canPartnerFollow) Conclude();
  // Conclude may have changed the state, which must not be overwritten with a new start.
  if (state != kAwaitsStage || stage_ == GameStateGetStage()) return;
  clock = 0;
  isSteered_ = false;
  state = kEventStarts;
}

void AcePursuit::Decide() {
  isFading_ = holdsResult_ = leaves_ = true;
  const EventGrade result = GradeByTime(seconds_, kBestTime);
  SetResult(result);
  if (result == EventGrade::Lost) {
    PlayCueList(isMissed ? pursuitCues->escaped : pursuitCues->lost);
  } else {
    // The id can be -1 here, when the result comes after LeaveStep has let go of the target.
    if (targets_[0].id >= 0) StageObjMarkGone({&targets_[0].id, 1});
    PlayCueList(pursuitCues->won);
  }
  state = kSaysResult;
}

void AcePursuit::Update() {
  holdsResult_ = leaves_ = false;
  RefreshTargets(true);
  TakePartnersGrade();
  switch (state) {
    case kEventNew:
    case kEventWaits:
    case kEventStarts:
      StepBeginning();
      break;
    case kEventRuns:
      Chase();
      break;
    case kTargetsLeave:
      LeaveStep();
      break;
    case kAwaitsStage:
      AwaitStage();
      break;
    case kEventResult:
      Decide();
      break;
    case kSaysResult:
      holdsResult_ = leaves_ = true;
      if (IsResultTold()) state = kEventEnds;
      break;
    case kEventEnds:
      End();
  }
  // The shift comes after the switch and before the offset is set, so that a leaving target moves
  // in the same update.
  if (leaves_) aside_ -= FrameScaleFloat(kLeavingSpeed);
  FadeTargets();
  if (isSteered_) {
    SteerTargets();
    const Task8Target& target = targets_[0];
    if (target.id >= 0) StageObjSetOffset(target.id, target.formation + Vec3{0, 0, aside_});
  }
  if (holdsResult_) StageRecSetFlag22();
  BringUp(targets_[0].id);
}

}  // namespace

UniquePtr<Task8Slot> Task8Set1Register() { return UniquePtr<Task8Slot>{MemNew<AcePursuit>()}; }

}  // namespace title
