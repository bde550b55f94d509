// Counts the entries of the stage at the end of an update, and takes away those that were removed.
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/events/event_slots.h"

namespace title {
namespace {

constexpr int32_t kWavesUntilCue = 2;

void StageCensus(StageTaskWork& work) {
  auto& census = work.census = {};
  for (const StageWorldEntry& entry : work.entries) {
    if (!(entry.flags & kEntryLive) || (entry.flags & kEntryHeld && !Task8AnySlotStateOver9())) continue;
    ++census.all;
    census.carried += entry.kind == kFlare;
    if (!(entry.flags & kEntryActive)) continue;
    ++census.active;
    census.optional += bool(entry.flags & kEntryOptional);
    census.staying += bool(entry.flags & kEntryStays);
    census.aimedAt += bool(entry.flags & kEntryAimedAt);
    const bool isInReach = !PlayerIsSpecialMode() || entry.flags & kEntryAimedAt || entry.flags2 & kEntryMarkLit;
    census.aimable += !(entry.flags & kEntryMinor) && isInReach;
  }
  census.needed = census.all - census.carried - census.optional;
}

/// Now and then: all of a wave are gone.
void SayAllClear(StageTaskWork& work) {
  if (--work.untilCue.waves > 0) return;
  if (RandInt() % 2 == 0) MsgCuePickOf({Cue("U013013"), Cue("U013014"), Cue("U013015"), Cue("U013016")});
  work.untilCue.waves = kWavesUntilCue;
}

}  // namespace

void StageEndOfFrame(StageTaskWork& work) {
  const int32_t activeBefore = work.census.active;
  StageCensus(work);
  work.isCleared = !work.hasBegun || work.census.needed <= 0;
  work.isWon = work.isEnded ||
               (work.isCleared && work.isScriptOver && !work.isHeldUp && work.census.active <= work.census.staying);
  if (!work.isCleared && !GameStateGetStageByte() && work.census.active <= 0 && activeBefore > 0) SayAllClear(work);

  work.entries.remove_if([](const StageWorldEntry& entry) { return entry.flags & kEntryRemoved; });
  work.partnersHits.clear();
  work.aimedAt.clear();
  for (StageWorldEntry& entry : work.entries) {
    if (!(entry.flags & kEntryAimedAt) || work.aimedAt.size() == kAimedAtLimit) continue;
    // In stages with very many entries a later one may have the same id: missiles would fly there.
    if (StageWorldFind(entry.id) == &entry) work.aimedAt.push_back(&entry);
  }
}

}  // namespace title
