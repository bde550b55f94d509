// Runs the script of a stage, which places its objects, and remembers what became of them.
#include "title/engine/world/player_flight.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

// A stage without a script gives null, which counts as a script that is already over.
bool IsEnd(const StageScriptCommand* command) { return !command || command->flags == kListEnd; }

/// What a carrier holds has no placement of its own.
const StagePlacement& CarriedPlacement() {
  // One object serves all callers and is filled in anew by each call.
  static Static<StagePlacement> placement;
  *placement = {.motion = kNoMotion, .kind = kFlare};
  return *placement;
}

void PlaceCarried(StageTaskWork& work, StageWorldEntry& carrier) {
  const CarryParams* const carry = carrier.kindEntry->carry;
  if (!carry) return;
  carrier.childCount = carry->count;
  for (int32_t index = 0; index < carry->count; ++index) {
    // Raised before the entry is added: number 0 belongs to the carrier, and what it holds counts
    // from 1, while childIndex counts from 0.
    ++work.childNumber;
    StageWorldEntry* const entry = StageWorldAddEntry(work);
    if (!entry) return;
    StageWorldEntrySetup(*entry, CarriedPlacement());
    entry->childIndex = index;
    entry->flags |= kEntryMinor;
    entry->linkTarget = carrier.id;
  }
}

// Sets up an entry and then applies what is remembered of it. The order matters: an object that is
// gone is retired before it counts as a placed target or places what it carries.
void Place(StageTaskWork& work, const StageScriptCommand& command, StageWorldEntry& entry,
           const StagePlacement& placement) {
  StageWorldEntrySetup(entry, placement);
  // Such a placement only runs its script, and its entry is retired at once.
  if (placement.kind == 0) {
    EntryRunScript(entry);
    entry.flags &= ~kEntryHasActor;  // nobody is destroyed
    return StageEntryRetire(entry);
  }
  const bool isMinor = placement.flags & kPlacementMinor;
  if (!(entry.flags & (kEntryHeld | kEntryUntargetable)) && !isMinor) ScoreBumpPair44(PlayerGetIndex());

  const StageObjState& state = StageObjStateGet(work, entry.id);
  if (state.isGone) return StageEntryRetire(entry);
  // Damage from an earlier try still counts: 30 less a remembered 10 leaves 20.
  entry.remaining -= state.damage;
  if (command.flags & kCommandOptional) entry.flags |= kEntryOptional;
  StageObjLinkPartner(work, entry);
  if (placement.flags & kPlacementTarget && !isMinor) ++work.kills.placed;
  if (placement.flags & kPlacementCarries) PlaceCarried(work, entry);
}

void RunCommand(StageTaskWork& work, const StageScriptCommand& command) {
  // One bit for each number of icons: 0 gives 0x01000000, 2 gives 0x04000000. A placement marked
  // 0x06000000 thus comes with 1 or 2.
  const uint32_t variant = 0x01000000u << GameStateGetLevel();
  work.hasBegun = true;
  work.placementNumber = 0;
  const StagePlacement* placement = command.placements;
  // The number also grows for placements that are skipped below, so an object keeps its id
  // whatever the variant.
  for (; placement && placement->flags != kListEnd; ++placement, ++work.placementNumber) {
    work.childNumber = 0;
    const uint32_t variants = placement->flags & kPlacementVariants;
    if (variants && !(variants & variant)) continue;
    // What is no target is left out, except for kind 0, whose script still has to run.
    if (work.isRestricted && !(placement->flags & kPlacementTarget) && placement->kind) continue;
    StageWorldEntry* const entry = StageWorldAddEntry(work);
    if (!entry) return;
    Place(work, command, *entry, *placement);
  }
}

/// For each object that a script places by itself.
void ForgetStates(StageTaskWork& work, int32_t stage, const StageScriptCommand* command) {
  // Counts from 1, as StageScriptStep raises the command number before it runs a command.
  for (int32_t number = 1; !IsEnd(command); ++command, ++number) {
    const StagePlacement* placement = command->placements;
    for (int32_t i = 0; placement && placement->flags != kListEnd; ++placement, ++i) {
      // Stage, command and placement make up the id: stage 2, command 3, placement 4 give 0x20304.
      // Using find leaves objects without a state alone.
      const auto state = work.states.find(stage << 16 | (number & 0xFF) << 8 | (i & 0xFF));
      if (state != work.states.end()) state->second = {};
    }
  }
}
void ForgetStates(StageTaskWork& work) { ForgetStates(work, work.stage, StageScriptGet(work.stage)); }

}  // namespace

void StageScriptRestart(StageTaskWork& work) {
  work.stage = GameStateGetStage();
  work.command = StageScriptGet(work.stage);
  // The first command has none before it, so its progress is taken as absolute whatever its flags
  // say.
  work.commandProgress = IsEnd(work.command) ? 0 : +work.command->progress;
  work.commandNumber = work.placementNumber = work.childNumber = 0;
  work.hasBegun = work.isScriptOver = false;
  work.isCleared = work.isWon = work.isEnded = work.isHeldUp = false;
  work.kills = {};
  // Needs work.stage, which is set above. Without the request, states outlive a restart, and what
  // was destroyed stays away.
  if (work.clearsStates) ForgetStates(work);
  work.clearsStates = false;
}

void StageScriptStep(StageTaskWork& work) {
  // The number alone does not tell when a stage is followed by itself, hence the first condition.
  if (StageRecStepAdvanced() || GameStateGetStage() != work.stage) {
    StageRemoveAll(work);
    StageScriptRestart(work);
  }
  // At most one command runs per call, and none while an object that the stage needs is still
  // counted.
  if (IsEnd(work.command) || work.census.needed > 0 || work.progress < work.commandProgress) return;
  ++work.commandNumber;
  RunCommand(work, *work.command++);

  // Read without a check for null, so a script has to close with a kListEnd command.
  const StageScriptCommand& next = *work.command;
  if (IsEnd(&next)) {
    work.isScriptOver = true;
  } else if ((next.flags & (kCommandAbsolute | kCommandRelative)) == kCommandRelative) {
    // Added to where the last command was due, not to where the player is: 50 after a command at
    // 100 is due at 150, however late that one ran.
    work.commandProgress += next.progress;
  } else {
    work.commandProgress = next.progress;
  }
}

// Creates an empty state if there is none, unlike StageObjIsGone, which only looks.
StageObjState& StageObjStateGet(StageTaskWork& work, int32_t id) { return work.states[id]; }

bool StageObjIsGone(const StageWorldEntry& entry) {
  const StageTaskWork* const work = StageTaskGetWork();
  if (!work) return false;
  const auto state = work->states.find(entry.id);
  return state != work->states.end() && state->second.isGone;
}

void StageObjMarkGone(std::span<const int32_t> ids) {
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  // Replaces the whole state, so remembered damage is dropped too.
  for (const int32_t id : ids) work->states[id] = {.isGone = true};
}

void StageObjStateClearNow(bool now) {
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  if (now) {
    ForgetStates(*work);
  } else {
    // Carried out by the next StageScriptRestart, so that objects of the current run keep their
    // states until then.
    work->clearsStates = true;
  }
}

// Works for a stage other than the current one as well; false if there is no task or the stage has
// no script.
bool StageObjStateClearFor(int32_t stage) {
  StageTaskWork* const work = StageTaskGetWork();
  const StageScriptCommand* const script = StageScriptGet(stage);
  if (!work || !script) return false;
  ForgetStates(*work, stage, script);
  return true;
}

}  // namespace title
