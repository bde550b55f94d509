// The event in which the player flies between beams that must not touch him, until the stage ends.
#include "title/engine/sound/sound.h"
#include "title/engine/world/stage_place.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/stage_event.h"
#include "title/game/player/player.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

// Below a clock of 2700 a win gets the best grade. Exactly 2700 is an ordinary win, since Judge
// compares with less than.
const Constant<float> kBestTime{0x8201A70C, 2700};
const Constant<float> kFadeStep{0x82019FE0, 0.016666668f};

class HazardEvent : public StageEvent {
 public:
  HazardEvent() : StageEvent(hazardCues->start) { usesSecondBanner = true; }
  void Init() override { PlayerSetFlag15(false); }
  void Update() override;

 private:
  // Update handles both states itself and does not pass them on to StageEvent::Update.
  static constexpr int32_t kAlarmSounds = 51, kAlarmFades = 52;

  void Run() override;
  EventGrade Judge() override;
  bool IsResultOver() override;
  void End() override;
  void SoundAlarm() {
    // A second call, as after a second loss, leaves the sound that is already held alone.
    if (!alarm_) alarm_ = SndPlayNoCheck(kSoundBeamAlarm);
  }

  HeldSound alarm_;
  float volume_ = 1;
};

bool WonBefore() { return StageFlagsOf(GameStateGetStage()) & (kStageStepEventWon | kStageStepEventWonBest); }

EventGrade HazardEvent::Judge() {
  // A miss loses at once, even before flag 23 is set. A win needs that flag and no miss.
  if (isMissed) return EventGrade::Lost;
  if (!StageRecGetFlag23()) return EventGrade::None;
  return clock < kBestTime ? EventGrade::WonBest : EventGrade::Won;
}

/// Who touches a beam has done so for both players.
void HazardEvent::Run() {
  if (GetPartners().isMissed) PlayerSetFlag15(true);
  // The partner's miss has gone through flag 15 just above, so this picks up a miss of either
  // player before Decide asks for the grade.
  isMissed |= PlayerGetFlag15();
  if (!Decide(*hazardCues) || grade != EventGrade::Lost) return;
  // When the partner's grade decides, the loss can come without a miss noted here, so both marks
  // are set once more.
  isMissed = true;
  PlayerSetFlag15(true);
  SoundAlarm();
}

bool HazardEvent::IsResultOver() {
  if (!StageEvent::IsResultOver()) return false;
  if (!alarm_) return true;
  // With an alarm the event outlasts its banner. The step is marked as cleared now, and false is
  // returned so that StageEvent::Update does not replace the new state with kEventEnds.
  StageRecMarkCleared(step);
  state = kAlarmSounds;
  return false;
}

void HazardEvent::End() {
  PlayerSetFlag15(false);
  StageEvent::End();
}

void HazardEvent::Update() {
  if (state == kEventNew) {
    state = kEventWaits;
    return;
  }
  // This has to come before the base's update, whose Begins would end the event at once when the
  // same flag is set.
  if (state == kEventWaits && Task8StageEventFlag() && !WonBefore()) {
    // A player who has failed, and plays the stage again, hears the alarm all the way.
    PlayerSetFlag15(true);
    hidesBanner = isMissed = true;
    SoundAlarm();
    state = kAlarmSounds;
  } else if (state == kAlarmSounds) {
    if (StageRecGetFlag23()) state = kAlarmFades;
  } else if (state == kAlarmFades) {
    SndSetVolume(alarm_, volume_);
    // From 1 it falls by a sixtieth an update, so the event ends after about 60 updates.
    volume_ -= kFadeStep;
    if (volume_ <= 0) state = kEventEnds;
  } else {
    StageEvent::Update();
  }
  StageWorldSetBit5All(state == kEventRuns);
  if (isMissed) StageWorldSetSegmentActive(true);
}

}  // namespace

UniquePtr<Task8Slot> Task8Set5Register() { return UniquePtr<Task8Slot>{MemNew<HazardEvent>()}; }

}  // namespace title
