// The event in which the player flies between beams that must not touch him, until the stage ends.
#include "title/gametasks/event_cues.h"
#include "title/player/player.h"
#include "title/sound/sound.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/game_state.h"

namespace title {
namespace {

constexpr uint32_t kSoundAlarm = 0x100A7;
// Compared strictly in Judge: a clock of 2699 is a best win, 2700 a plain one.
const Constant<float> kBestTime{0x8201A70C, 2700};
// Taken off once per update, so the fade from 1 lasts about 60 updates.
const Constant<float> kFadeStep{0x82019FE0, 0.016666668f};

class HazardEvent : public Task8Slot {
 public:
  ~HazardEvent() override { SndRelease(alarm_); }
  void Init() override {
    usesSecondBanner = true;
    PlayerSetFlag15(false);
  }
  void Update() override;

 private:
  static constexpr int32_t kAlarmSounds = 51, kAlarmFades = 52;

  void Wait();
  void Judge();
  void Fail() {
    hasFailed_ = true;
    if (!alarm_) alarm_ = SndPlayNoCheck(kSoundAlarm);
  }

  // Owned, and released by the destructor. After the banner it also decides whether the event goes
  // on to the alarm states or ends.
  Ptr<SndRequest> alarm_ = nullptr;
  float volume_ = 1;
  bool hasFailed_ = false;
};

// Looks through the steps from 0 up to and including restart; the first one for the current stage
// decides. A restart of 2 covers steps 0, 1 and 2, and the array size bounds a larger one. No
// match gives false.
bool WonBefore() {
  const StageSteps& stages = StageRecGetStageFlags();
  for (int i = 0; i <= stages.restart && i < int(std::size(stages.steps)); ++i) {
    const auto& [stage, flags] = stages.steps[i];
    if (stage == GameStateGetStage()) return (flags & (kStageStepEvent | kStageStepEventWon)) != 0;
  }
  return false;
}

/// A player who has failed, and plays the stage again, hears the alarm all the way.
void HazardEvent::Wait() {
  if (Task8StageEventFlag() && !WonBefore()) {
    // Goes straight to the alarm, so Judge isn't reached and no result is set. kEventEnds clears
    // flag 15 again.
    PlayerSetFlag15(true);
    hidesBanner = true;
    Fail();
    state = kAlarmSounds;
  } else if (WaitForStart()) {
    PlayCueList(hazardCues->start);
    state = kEventRuns;
  }
}

void HazardEvent::Judge() {
  // Asked before flag 23, so the event is lost when both are up in the same update.
  if (PlayerGetFlag15()) {
    Fail();
    PlayCueList(hazardCues->lost);
    SetResult(EventGrade::Lost);
    state = kEventResult;
  } else if (StageRecGetFlag23()) {
    const bool isBest = clock < kBestTime;
    PlayCueList(isBest ? hazardCues->best : hazardCues->won);
    SetResult(isBest ? EventGrade::WonBest : EventGrade::Won);
    state = kEventResult;
  }
}

void HazardEvent::Update() {
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      return;
    case kEventWaits:
      Wait();
      if (state != kEventRuns) break;
      [[fallthrough]];
    case kEventRuns:
      Judge();
      break;
    case kEventResult:
      if (!SpriteAnimIsFinished(banner)) break;
      if (alarm_) StageRecMarkCleared();
      state = alarm_ ? kAlarmSounds : int32_t(kEventEnds);
      break;
    case kAlarmSounds:
      if (StageRecGetFlag23()) state = kAlarmFades;
      break;
    case kAlarmFades:
      SndSetVolume(alarm_, volume_);
      volume_ -= kFadeStep;
      if (volume_ <= 0) state = kEventEnds;
      break;
    case kEventEnds:
      PlayerSetFlag15(false);
      Finish();
  }
  // Uses the state that the switch has just set: the bits go off in the very update in which Judge
  // decides.
  StageWorldSetBit5All(state == kEventRuns);
  if (hasFailed_) StageWorldSetSegmentActive(true);
}

}  // namespace

UniquePtr<Task8Slot> Task8Set5Register() { return UniquePtr<Task8Slot>{MemNew<HazardEvent>()}; }

}  // namespace title
