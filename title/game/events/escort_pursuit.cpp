// The event in which the player hunts three aircraft, which drop their boosters and flee when they are hurt. Those that
// are left come back in the next stage, and the time is short.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/pursuit_event.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

// Seconds. For two players: the better time is the limit.
const Constant<float> kTimeLimit{0x82002380, 30}, kBestTime{0x82001C30, 20}, kBestTimeForTwo{0x82001350, 15};

// Wave 0 lasts until the three are hurt enough, and wave 1 runs against the clock. Between them
// the targets flee, fade and are let go, and the event waits for the stage to change. flights_
// runs parallel to targets_, so the same index has to mean the same aircraft in both.
class EscortPursuit : public PursuitEvent {
 public:
  EscortPursuit() : PursuitEvent(kEscort, kTargets, *escortFormation) {}
  void Update() override;
  void Draw() override {
    if (wave_ > 0) Task8Set6TimerDraw(*this, panelFade_, timeLimit_ - seconds_);
  }

 private:
  static constexpr int kTargets = 3;

  // The phases are passed in the order of the enum. FleeStep advances them, and Update adds way to
  // the offset in every state, also when nobody flees.
  struct Flight {
    enum { Begins, Waits, DropsBooster, Speeds, IsGone } phase = Begins;
    float delay = 0;           ///< seconds
    float way = 0, speed = 0;  ///< it stays that far ahead of its formation in the next stage
    Vec3 boosterPlace{}, boosterAngles{};
    float boosterSpeed = 0;
  };

  bool CanStart() override;
  void StartWave(bool isFirst) override;
  void PlaceTargets();
  void Chase();
  bool IsWaveOver();
  void EndWave();
  void SayHint();
  void DropBooster(Actor* actor, Flight& flight);
  void PoseBooster(Actor* actor, Flight& flight, float step);
  bool FleeStep(int32_t id, Flight& flight);
  bool Flee();
  void Decide();
  void ShowWithoutBooster(int32_t id);

  // One flag picks both times: 30 and 20 seconds without it, 20 and 15 with it.
  const float timeLimit_ = GameStateTestFlag23() ? kBestTime : kTimeLimit;
  const float bestTime_ = GameStateTestFlag23() ? kBestTimeForTwo : kBestTime;
  Flight flights_[kTargets];
  int32_t entries_ = 0;     ///< that are left
  bool isOver_ = false;     ///< a wave is, in this update
  bool sinksBack_ = false;  ///< in this update
  bool hasBoosters_ = true, saysThatTheyFlee_ = true;
  float seconds_ = 0;  ///< of the last wave
  bool isTimeOver_ = false;
  int32_t lastSecond_ = 0;
  float panelFade_ = 0;
  uint32_t hints_ = 0;
};

const Constant<float> kHurt{0x820012D8, 0.3f};
const Constant<float> kLate{0x8201A088, 1000}, kLastSeconds{0x82001FE0, 10};
constexpr int32_t kThirdAircraft = 2;
const Constant<float> kClosingStep{0x82001FE0, 10};

const Constant<float> kFleeingSpeed{0x82001784, 4}, kFled{0x82009934, -2000};
const Constant<float> kGravity{0x8201A18C, 9.8f}, kBoosterSpin{0x82008BFC, 0.785398163f};
constexpr int32_t kPartBooster = 62;
constexpr int32_t kEngineOff = 1, kEngineOn = 2;

bool EscortPursuit::CanStart() {
  if (Task8StageEventFlag(kAscentStage)) {
    state = kEventEnds;
    return false;
  }
  // This is called even before the start is reached, so clock keeps up with the partner's. Unlike
  // the wave's number, which follows from the stage, seconds_ can only be known from that clock.
  const bool hasPartnerBegun = JoinPartner();
  if (PlayerGetProgress() < start) return false;
  wave_ = GameStateGetStage() == kSummitStage;
  if (wave_ && hasPartnerBegun) seconds_ = FrameScaleFloat(clock);
  return true;
}

/// Side by side, as far ahead as the first of them was.
void EscortPursuit::PlaceTargets() {
  const auto isLost = [](const Task8Target& target) { return target.id < 0; };
  const auto depth = [&](const Task8Target& target) { return isLost(target) ? 0 : +target.fromPlayer.z; };
  // Ahead is negative z, so the smallest value is the foremost. Lost targets count as 0: with
  // -900, -400 and a lost one, first is -900 and both that are left are placed by it. A target
  // behind the player can't pull the formation back, as first is never above 0.
  const float first = std::min(depth(*std::ranges::min_element(targets_, {}, depth)), 0.f);
  for (Task8Target& target : targets_) {
    if (isLost(target)) continue;
    target.formation = {0, 0, formation_.distanceShare * first + formation_.distance};
    StageObjSetOffset(target.id, target.formation);
  }
}

void EscortPursuit::StartWave(bool isFirst) {
  // Without targets the state is left alone, and the event concludes only if the stage is over.
  if (!TakeTargets()) {
    if (IsStageOver()) Conclude();
    return;
  }
  StageSetFlag8(wave_ > 0);
  if (wave_ == 0) {
    PlayCueList(escortCues->start);
  } else {
    // The slot's banner is chosen again when this differs from the one that is shown.
    usesSecondBanner = false;
    if (!isFirst) {
      PlaceTargets();
      keepsDamage_ = true;
    }
  }
  state = kEventRuns;
}

// In the last wave this also advances seconds_ and plays the sounds, so it may be called only once
// in an update.
bool EscortPursuit::IsWaveOver() {
  if (wave_ == 0) {
    int32_t left = 0, full = 0;
    for (const Task8Target& target : targets_) {
      if (target.id >= 0) left += target.durability;
      full += target.fullDurability;
    }
    // Lost targets add to full but not to left. Of three with 100 each, one lost and the others at
    // 40 and 45 give 85 / 300, about 0.28, which ends the wave. A full durability of 0 ends it
    // too, before it could be divided by.
    return full < 1 || float(left) / float(full) <= kHurt;
  }
  seconds_ += FrameScaleFloat(rate);
  if (seconds_ > timeLimit_) {
    // The flag keeps the sound to one time, even if the time is found to be over again.
    if (!std::exchange(isTimeOver_, true)) SndPlay(kSoundEventTimeOver);
    return true;
  }
  // With a limit of 30 and 20.5 seconds gone, 9.5 are left, which makes second 9 and the first
  // tick. The next tick waits until the number changes.
  const int32_t second = ToInt(timeLimit_ - seconds_);
  if (second < kLastSeconds && second != lastSecond_) {
    SndPlay(kSoundEventTick);
    lastSecond_ = second;
  }
  return false;
}

void EscortPursuit::SayHint() {
  // The order is the priority: the first hint that holds and has not been given is played, and the
  // others wait for a later update. The place in the list is also its bit in hints_, so moving a
  // row moves its bit.
  const struct {
    bool holds;
    std::span<const EventCues<1>> cues;
  } hints[] = {
      {wave_ == 0 && PlayerGetProgress() >= kLate, {&escortCues->late[PlayerGetAircraftParam() == kThirdAircraft], 1}},
      {wave_ == 1 && timeLimit_ - seconds_ <= kLastSeconds, {&escortCues->lastSeconds, 1}},
      {entries_ == 2, escortCues->twoLeft},
      {entries_ == 1, escortCues->oneLeft}};
  for (size_t i = 0; i < std::size(hints); ++i) {
    const auto& [holds, cues] = hints[i];
    if (!holds || hints_ >> i & 1) continue;
    hints_ |= 1u << i;
    // A random one of the row's lists is taken; a row with a single list always yields index 0.
    PlayCueList(cues[size_t(RandIntRange(0, int(cues.size()) - 1))]);
    return;
  }
}

void EscortPursuit::EndWave() {
  // This stops the steering in Update for this update and has flag 22 of the stage record set at
  // its end.
  isOver_ = true;
  StageSetFlag8(false);
  StageSetFlag7();
  ReleaseTargets();
  // entries_ was counted at the start of Update, so the wave is won only if none was left then.
  isWon_ = entries_ == 0;
  if (isWon_ || IsLastWave()) return Conclude();
  ++wave_;
  state = kTargetsLeave;
}

void EscortPursuit::Chase() {
  // This is asked first and on its own, since the clock of the last wave has to run on in each
  // update.
  const bool isWaveOver = IsWaveOver();
  if (isWaveOver || StageRecResultActive() || entries_ == 0) {
    EndWave();
  } else {
    SayHint();
  }
}

void EscortPursuit::DropBooster(Actor* actor, Flight& flight) {
  ActorSetFlags(actor, kActorSideObjects);
  ActorSetExternalWord(actor, kEngineOff);
  // Only the first of the three to get here has the cue played.
  if (std::exchange(saysThatTheyFlee_, false)) PlayCueList(escortCues->fleeing);
  flight.delay = 1;
  flight.phase = Flight::DropsBooster;
}

/// It falls, and turns over.
void EscortPursuit::PoseBooster(Actor* actor, Flight& flight, float step) {
  // The pull is divided by the square of FrameGetStep to turn it from seconds into updates: with
  // 60 it is 9.8 / 3600, about 0.0027 for a step of 1.
  flight.boosterSpeed -= kGravity / (FrameGetStep() * FrameGetStep()) * step;
  flight.boosterPlace.y += flight.boosterSpeed;
  flight.boosterAngles.x += FrameScaleFloat(kBoosterSpin) * step;
  ActorSetFlags(actor, kActorPosed);
  const ActorPartSlot booster{.index = kPartBooster,
                              .slotFlags = kPartTranslates | kPartRotatesX,
                              .translation = flight.boosterPlace,
                              .rotation = flight.boosterAngles};
  ActorSetSlots(actor, {&booster, 1});
}

/// False once it is gone.
bool EscortPursuit::FleeStep(int32_t id, Flight& flight) {
  Actor* const actor = StageObjGetActor(id);
  // A negative step would turn the delays and the motion around, so it is replaced by 1.
  const float ownStep = StageObjGetParamA(id), step = ownStep < 0 ? 1 : ownStep;  // it may be gone already
  const float seconds = FrameScaleFloat(step);
  switch (flight.phase) {
    case Flight::Begins:
      // The random part keeps the three from dropping their boosters at the same moment. The
      // assignment also sets the way, the speed and the booster's pose back to zero.
      flight = {.phase = Flight::Waits, .delay = RandFloat() + 1};
      ActorClearFlags(actor, kActorSideObjects);
      break;
    case Flight::Waits:
      flight.delay -= seconds;
      if (flight.delay < 0) DropBooster(actor, flight);
      break;
    case Flight::DropsBooster:
      flight.delay -= seconds;
      if (flight.delay >= 0) break;
      ActorSetExternalWord(actor, kEngineOn);
      flight.phase = Flight::Speeds;
      break;
    case Flight::Speeds:
      // The speed grows steadily, towards negative z. If FrameScaleFloat divides by 60, a step of
      // 1 adds about 0.067 in each update, and way passes -2000 after 245 updates.
      flight.speed -= FrameScaleFloat(kFleeingSpeed) * step;
      flight.way += flight.speed;
      if (flight.way < kFled) flight.phase = Flight::IsGone;
      break;
    case Flight::IsGone:
      break;
  }
  PoseBooster(actor, flight, step);
  return flight.phase != Flight::IsGone;
}

bool EscortPursuit::Flee() {
  bool anyFlies = false;
  for (int i = 0; i < kTargets; ++i) {
    // FleeStep must run for each target that is left, so its answer is gathered with |= and not
    // with a short circuit.
    if (targets_[i].id >= 0) anyFlies |= FleeStep(targets_[i].id, flights_[i]);
  }
  return anyFlies;
}

void EscortPursuit::ShowWithoutBooster(int32_t id) {
  Actor* const actor = StageObjGetActor(id);
  ActorSetFlags(actor, kActorPosed);
  // Only the booster's slot is given, to hide that one part; the engine is set as it was when the
  // flight sped away.
  const ActorPartSlot booster{.index = kPartBooster, .slotFlags = kPartHidden};
  ActorSetSlots(actor, {&booster, 1});
  ActorSetExternalWord(actor, kEngineOn);
}

void EscortPursuit::Decide() {
  const EventGrade result = GradeByTime(seconds_, bestTime_);
  PlayCueList(result == EventGrade::Lost ? escortCues->lost : escortCues->won);
  SetResult(result);
  state = kSaysResult;
}

void EscortPursuit::Update() {
  // Both hold for one update only; the states that need them set them again below.
  isOver_ = sinksBack_ = false;
  entries_ = CountEntries();
  RefreshTargets(state < kTargetsLeave);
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
      isOver_ = true;
      // The fading begins only when the last of them is gone, and kTargetsAreGone then waits until
      // isFading_ is cleared.
      if (Flee()) break;
      isFading_ = true;
      state = kTargetsAreGone;
      break;
    case kTargetsAreGone:
      isOver_ = true;
      if (isFading_) break;
      // The ids belong to the stage that ends. They are dropped before the wait, and hasBoosters_
      // tells the next wave to hide the part.
      for (Task8Target& target : targets_) target.id = -1;
      hasBoosters_ = false;
      state = kAwaitsStage;
      break;
    case kAwaitsStage:
      // The stage's number is the signal: nothing starts before it differs from the one this event
      // last knew.
      if (stage_ == GameStateGetStage()) break;
      clock = 0;
      state = kEventStarts;
      break;
    case kEventResult:
      Decide();
      break;
    case kSaysResult:
      isOver_ = sinksBack_ = true;
      if (IsResultTold()) state = kEventEnds;
      break;
    case kEventEnds:
      for (const Task8Target& target : targets_) StageObjRetireById(target.id);
      End();
  }
  if (!isOver_) SteerTargets();
  for (int i = 0; i < kTargets; ++i) {
    Task8Target& target = targets_[i];
    if (target.id < 0) continue;
    // Each update takes 10 from the place in the formation, which draws the targets away ahead of
    // the player while the result is told.
    if (sinksBack_) target.formation.z -= kClosingStep;
    StageObjSetOffset(target.id, target.formation + Vec3{0, 0, flights_[i].way});
    // The pose is given again in each update for as long as a target is held.
    if (!hasBoosters_) ShowWithoutBooster(target.id);
  }
  FadeTargets();
  if (isOver_) StageRecSetFlag22();
}

}  // namespace

UniquePtr<Task8Slot> Task8Set6Register() { return UniquePtr<Task8Slot>{MemNew<EscortPursuit>()}; }

}  // namespace title
