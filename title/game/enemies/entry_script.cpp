// What entries do at certain times of their lives, as their placement tells.
#include <algorithm>

#include "title/engine/math/angle.h"
#include "title/game/awards/option_queries.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_shots.h"
#include "title/game/events/event_slots.h"
#include "title/game/saves/options_record.h"

namespace title {
namespace {

constexpr int32_t kScriptEnd = -1, kNoEvent = -1;

// Lives for one call of EntryRunScript, so a mine's range or an event isn't carried over to the
// next call.
struct ScriptRun {
  StageWorldEntry& entry;
  float mineRange = 0, mineSize = 0;  ///< of the next shot
  int32_t event = kNoEvent;           ///< that starts when all is done
  float eventValue = -1;
};

float TimeOf(const StageWorldEntry& entry) {
  const bool isOnPath = entry.flags & kEntryMoves && !(entry.flags & kEntryPathHeld);
  const float time = isOnPath ? entry.motionTime : entry.scriptTime;
  // With a delay of 30, a time of 50 counts as 20 and a time of 10 as 0. Records for time 0 are
  // therefore due even during the delay.
  return entry.scriptDelay > 0 ? std::max(time - entry.scriptDelay, 0.f) : time;
}

void Fire(ScriptRun& run, int32_t kind, uint32_t argument) {
  const uint32_t level = argument & kShotLevelMask;
  // The shift binds before the comparison: play level 0 allows up to 0x10000, level 1 up to
  // 0x20000, level 2 up to 0x40000. A shot without level bits passes at each of them.
  const bool isFired = !(run.entry.flags & kEntryCeasesFire) && level <= 0x10000u << OptGetPlayLevel();
  if (isFired) EntryFireFromMount(run.entry, kind, int32_t(argument & 0xFFFF), run.mineRange, run.mineSize);
  // Cleared even if the shot was withheld, or its values would go to the next one.
  run.mineRange = run.mineSize = 0;
}

/// The guns, or a barrier: on, on with another variant, or off.
void SwitchGuns(StageWorldEntry& entry, uint32_t argument) {
  if (EntryTraitsOf(entry.kind).isBarrier && OptIsByte9In3To5()) return;
  // The variant in use, given again, switches the guns off. If 6 is on, 6 ends it and 2 goes on
  // with 2.
  const bool goesOff = entry.flags & kEntryArmed && uint32_t(entry.shotVariant) == argument;
  entry.flags = goesOff ? entry.flags & ~kEntryArmed : entry.flags | kEntryArmed;
  entry.shotVariant = int32_t(argument & 0xFFFF);
}

void Perform(ScriptRun& run, const EntryScriptRecord& record) {
  StageWorldEntry& entry = run.entry;
  switch (record.opcode) {
    case kOpFireMissile:
      return Fire(run, kShotEnemyMissile, record.argument);
    case kOpFireMine:
      return Fire(run, kShotMine, record.argument);
    case kOpFirePlacedMine:
      return Fire(run, kShotPlacedMine, record.argument);
    case kOpFireShell:
      return Fire(run, kShotShell, record.argument);
    case kOpMineRange:
      run.mineRange = record.Number();
      break;
    case kOpMineSize:
      run.mineSize = record.Number();
      break;
    case kOpShotVariant:
      return SwitchGuns(entry, record.argument);
    case kOpVolleys:
      // Toggled, so the same record a second time turns it off again.
      entry.flags ^= kEntryVolleys;
      break;
    case kOpAimAtPlayer:
      entry.flags ^= kEntryAimsAtPlayer;
      break;
    case kOpAimPitch:
      // Scripts give degrees, entries hold radians.
      entry.aimPitch = record.Number() * kRadiansPerDegree;
      break;
    case kOpAimYaw:
      entry.aimYaw = record.Number() * kRadiansPerDegree;
      break;
    case kOpFireRange:
      entry.fireRange = record.Number();
      break;
    case kOpSwitch:
      entry.flags ^= kEntrySwitched;
      break;
    case kOpItemValue:
      entry.itemValue = record.Number();
      break;
    case kOpStartEvent:
      run.event = int32_t(record.argument);
      // Noted and not started yet, so that a kOpEventValue due in the same call counts even if it
      // comes later. Of two events the last one wins.
      break;
    case kOpEventValue:
      // Goes through a signed integer, so that 0xFFFFFFFF becomes -1 and not a huge number.
      run.eventValue = float(int32_t(record.argument));
  }
}

}  // namespace

// Performs the records that have come due since the last call, which may be several or none.
void EntryRunScript(StageWorldEntry& entry) {
  const EntryScriptRecord* record = entry.script;
  if (!record) return;
  const float time = TimeOf(entry);
  ScriptRun run{entry};
  // Stops at the first record that isn't due, so the records must be sorted by time.
  for (; record->opcode != kScriptEnd && record->time <= time; ++record) Perform(run, *record);
  if (run.event != kNoEvent) Task8StartEvent(run.event, run.eventValue);
  // The pointer only moves forward here, so a record is done once even if the path starts again.
  entry.script = record;
}

}  // namespace title
