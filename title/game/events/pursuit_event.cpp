/*
 * Carries the common part of events that follow objects of one kind over several waves.
 * StepBeginning calls the derived class's StartWave until the targets are there, and TakeTargets
 * ties the objects found to the slots in targets_. RefreshTargets then copies place and durability
 * into the slots, which SteerTargets reads to move the formation, so it has to run first. The
 * slots outlive a wave: a lost target stays lost, and its damage can be carried over.
 */
#include "title/game/events/pursuit_event.h"

#include <algorithm>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/player/player.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

// Room for ids before they are filtered by kind, so objects of other kinds take up places too.
constexpr size_t kEntryLimit = 16;

// Depths: ahead of the player they are below 0.
const Constant<float> kBehind{0x82002380, 30}, kAheadAgain{0x82002388, -30};
const Constant<float> kDriftSlope{0x82001778, 0.05f}, kLeastDrift{0x820250B8, 0.5f};

Vector<int32_t> CollectKind(int32_t kind) {
  Vector<int32_t> ids(kEntryLimit);
  // Cuts the list to the ids really written, or the filter below would look up the unused places
  // as well.
  ids.resize(size_t(StageObjCollectIds(ids)));
  std::erase_if(ids, [=](int32_t id) { return StageObjGetKind(id) != kind; });
  return ids;
}

}  // namespace

// The formation is kept by reference, so it has to outlive the event.
PursuitEvent::PursuitEvent(int32_t entryKind, size_t targetCount, const FormationParams& formation)
    : entryKind_(entryKind), formation_(formation), targets_(targetCount), stage_(GameStateGetStage()) {
  usesSecondBanner = true;
}

void PursuitEvent::StepBeginning() {
  if (state == kEventNew) {
    state = kEventWaits;
  } else if (state == kEventStarts) {
    StartWave(false);
  } else if (hasBegun_ || CanStart()) {
    // StartWave(true) may be called for many updates, but the exchange lets the step be marked
    // only at the first. From then on CanStart is not asked again.
    if (!std::exchange(hasBegun_, true)) step = StageRecMarkReached();
    StartWave(true);  // it waits until the targets are there
  }
}

void PursuitEvent::TakePartnersGrade() {
  // The upper bound keeps a result that is already being shown from starting again.
  const bool goesOn = hasBegun_ && state >= kEventWaits && state < kEventResult;
  if (goesOn && IsJudgedByPartner() && GetPartners().grade != EventGrade::None) state = kEventResult;
}

EventGrade PursuitEvent::GradeByTime(float time, float bestTime) const {
  // The partner's grade goes before the own one. Without it a win in exactly bestTime is Won, not
  // WonBest.
  const EventGrade partners = IsJudgedByPartner() ? GetPartners().grade : EventGrade::None;
  if (partners != EventGrade::None) return partners;
  return !isWon_ ? EventGrade::Lost : time < bestTime ? EventGrade::WonBest : EventGrade::Won;
}

void PursuitEvent::End() {
  // Before the event has begun, step has not been set by StageRecMarkReached, so there is nothing
  // to mark.
  if (hasBegun_) StageRecMarkCleared(step);
  run = EventRun::Finished;
}

int32_t PursuitEvent::CountEntries() const { return int32_t(CollectKind(entryKind_).size()); }

bool PursuitEvent::IsLastWave() const {
  constexpr int kWaves = 2;
  // Waves count from 0, so wave_ 1 is the last. Alone, the first is the last already.
  return wave_ == kWaves - 1 || StageIsAlone();
}

bool PursuitEvent::IsStageOver() const {
  int32_t any;
  const ShootableCount count = StageWorldCountShootable();
  // Only the number of ids matters here, so room for one is enough: something is still there, but
  // the script is over and nothing else can be shot.
  return StageRecResultActive() || (StageObjCollectIds({&any, 1}) && count.isScriptOver && !count.others);
}

bool PursuitEvent::TakeTargets() {
  const Vector<int32_t> ids = CollectKind(entryKind_);
  // Too few objects leave all slots untouched, so the call can be repeated until enough have
  // appeared.
  if (ids.size() < targets_.size()) return false;
  stage_ = GameStateGetStage();
  isFading_ = false;
  fade_ = 1;
  for (size_t i = 0; i < targets_.size(); ++i) {
    Task8Target& target = targets_[i];
    // Slots and ids are paired by index. With ids 7 and 9 and the first target lost in an earlier
    // wave, object 7 is taken out of the stage and 9 goes to the second slot.
    if (target.isLost) {
      target.durability = 0;
      StageObjMarkGone({&ids[i], 1});
      StageObjRetireById(ids[i]);
      continue;
    }
    target.id = ids[i];
    // The durability left from the wave before is not touched here, because RefreshTargets needs
    // it to carry the damage over.
    target.fullDurability = int32_t(StageTableGetEntry(entryKind_).durability);
    StageObjSetMarkerMode(target.id, MarkerMode::On);
  }
  return true;
}

void PursuitEvent::RefreshTargets(bool notesDistance) {
  for (Task8Target& target : targets_) {
    if (target.id < 0) continue;
    const std::optional<Vec3> place = StageObjGetPosition(target.id);
    if (!place) {
      // An id of -1 makes the other methods pass over the slot, while isLost tells the next
      // TakeTargets not to fill it.
      target.id = -1;
      target.isLost = true;
      continue;
    }
    target.position = *place;
    if (notesDistance) {
      target.position.z -= aside_;
      target.fromPlayer = target.position - PlayerGetPosition();
    }
    if (keepsDamage_) {
      // A new object starts undamaged. With 100 in full and 40 left from before, it takes 60 here.
      // This happens in one call only, as the flag is cleared below, and later calls read the
      // durability back from the object.
      StageObjApplyDamage(target.id, target.fullDurability - target.durability);
    } else {
      target.durability = StageObjGetRemaining(target.id).value_or(0);
    }
  }
  keepsDamage_ = false;
}

void PursuitEvent::ReleaseTargets() {
  for (const Task8Target& target : targets_) {
    if (target.id < 0) continue;
    StageObjSetTargetable(target.id, false);
    StageObjSetMarkerMode(target.id, MarkerMode::Off);
  }
}

void PursuitEvent::SteerTargets() {
  const Task8Target* first = nullptr;
  for (const Task8Target& target : targets_) {
    // Ahead is below 0, so the smallest z belongs to the target farthest ahead. Its depth decides
    // for the whole formation.
    if (target.id >= 0 && (!first || target.position.z < first->position.z)) first = &target;
  }
  if (!first) return;

  const Vec3 move = PlayerGetRelativeMove();
  Vec3 drift{formation_.side * move.x, formation_.height * move.y, formation_.ahead * PlayerGetThrottle()};
  if (PlayerIsSpecialMode()) drift = {formation_.special * drift.x, formation_.special * drift.y, 0};
  Vec3 stage = StagePointGet(0);

  const float depth = first->position.z;
  float share = 0, back = 0;
  if (depth < kBehind) {
    // The nearer the leader is to depth 30, the less the formation may fall back: at 10 the share
    // is 1, at 15 it is 0.75, and at 25 the 0.25 is raised to 0.5.
    share = std::clamp(std::abs(depth - kBehind) * kDriftSlope, +kLeastDrift, 1.f);
    // The mark is set at 30 and cleared only below -30. In between it keeps its value, so the
    // formation does not waver at one limit.
    if (depth < kAheadAgain) isBehind_ = false;
  } else {
    // At a depth of 42 this is -12, which moves every target so far ahead that the leader would be
    // at 30 again.
    back = kBehind - depth;
    isBehind_ = true;
  }
  // Both conditions pick the parts that would raise z, that is, move targets back towards the
  // player. At 30 or more the share is 0 and they drop out.
  if (drift.z < 0) drift.z *= share;
  if (stage.z > 0) stage.z *= share;

  for (Task8Target& target : targets_) {
    if (target.id < 0) continue;
    f32& ahead = target.formation.z;
    target.formation += stage - drift;
    ahead += back;
    // A formation whose place is not 0 is not drawn back by steps.
    if (std::abs(formation_.place) > 0) continue;
    if (isBehind_) {
      ahead -= formation_.step;
    } else if (ahead > formation_.place) {
      ahead += formation_.step;
    }
  }
}

bool PursuitEvent::FadeTargets() {
  if (!isFading_) return false;
  if (StageObjValueIsDefault()) {
    // Stopping at 0 lets the last step write exactly 0 to the targets before false is returned.
    // While the value is not the default the fade stands still, but true is still returned.
    fade_ = std::max(fade_ - 1 / float(FrameScale(1)), 0.f);
    for (const Task8Target& target : targets_) StageObjSetActorValue(target.id, fade_);
  }
  isFading_ = fade_ > 0;
  return isFading_;
}

}  // namespace title
