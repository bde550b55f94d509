// Where the stages' objects stand: the file of all placements. A stage is a list of commands, which each place some
// objects when the player has come far enough.
#pragma once

#include <bit>
#include <span>

#include "title/engine/math/vector.h"

namespace title {

class LoadedFile;

/// StageLoadedGet tells when they are known.
void StagePlacementLoadStart();

/// What an entry does when its time has come.
enum EntryOpcode : int32_t {
  // Fires from its mounts.
  kOpFireMissile = 0,
  kOpFireMine = 1,
  kOpFirePlacedMine = 2,
  kOpFireShell = 3,
  kOpMineRange = 9,  ///< both for the next shot only
  kOpMineSize = 10,

  // Its guns.
  kOpShotVariant = 4,  ///< off when it is on with the same variant
  kOpVolleys = 5,      ///< on and off
  kOpAimAtPlayer = 6,  ///< the same
  kOpAimPitch = 7,     ///< in degrees
  kOpAimYaw = 8,
  kOpFireRange = 11,

  kOpSwitch = 12,  ///< on and off: of the entry that it is linked to
  kOpItemValue = 13,
  kOpStartEvent = 14,
  kOpEventValue = 15,  ///< for that event
};

struct EntryScriptRecord {
  s32 opcode;  ///< EntryOpcode; -1 ends the script
  f32 time;    ///< frames
  u32 argument;

  float Number() const { return std::bit_cast<float>(+argument); }
};
/// In the argument of shots: the least difficulty at which they are fired, as bit 16 + OptGetPlayLevel.
constexpr uint32_t kShotLevelMask = 0x1F0000;

enum PlacementFlag : uint32_t {
  // What `position` is.
  kPlacedByStage = 0x1,   ///< it moves with the stage's paths
  kPlacedByScreen = 0x2,  ///< pixels from the middle, and the depth
  kPlacedByPlayer = 0x4,  ///< from him, when the entry becomes active
  kPlacedInWorld = 0x8,

  // How it moves.
  kPlacementMirrored = 0x20,  ///< its path
  kPlacementFixedPath = 0x40,
  kPlacementLoops = 0x80,
  kPlacementStands = 0x200,  ///< doesn't drift with the stage
  kPlacementPursuer = 0x4000,

  // What it is.
  kPlacementOptional = 0x10,  ///< the stage can end without it
  kPlacementCarries = 0x100,  ///< carried entries
  kPlacementMinor = 0x400,    ///< gives no credit
  kPlacementTarget = 0x800,   ///< of an event, which wakes it
  kPlacementStays = 0x1000,   ///< the stage can end while it is there
  kPlacementUntargetable = 0x2000,

  // Several of these at once: see StageWorldEntrySetup.
  kPlacementSetA = 0x10000,
  kPlacementSetB = 0x20000,
  kPlacementSetC = 0x40000,
  kPlacementSetD = 0x80000,
  kPlacementSetE = 0x100000,
  kPlacementSetF = 0x200000,

  kPlacementVariants = 0x7F000000,  ///< of the stage, in which it is placed; none: in all
};

struct StagePlacement {
  u32 flags;  ///< PlacementFlag bits; -1 ends the list
  Vec3 position;
  f32 pitch, yaw;  ///< of its path
  f32 motionRate, motionScale;
  s32 motion;      ///< kNoMotion: it doesn't move
  s16 delay;       ///< frames until it becomes active
  s16 appearTime;  ///< frames in which it grows to its size
  u8 kind;         ///< 0: there is no entry, only its script
  u8 linkId;       ///< 0: none
  u8 linkTarget;   ///< the link id of its partner
  u8 unused;
  Ptr<EntryScriptRecord> script;
};
static_assert(sizeof(EntryScriptRecord) == 12 && sizeof(StagePlacement) == 48);
constexpr int32_t kNoMotion = -1;

enum StageCommandFlag : uint32_t {
  kCommandAbsolute = 0x1,
  kCommandRelative = 0x2,  ///< `progress` counts from the command before
  kCommandOptional = 0xC,  ///< the stage can end without what it places
};
struct StageScriptCommand {
  u32 flags;     ///< StageCommandFlag bits; -1 ends the list
  s32 progress;  ///< of the player, at which it runs
  Ptr<StagePlacement> placements;
};
struct StageScript {
  u32 unused;  ///< -1 ends the table
  Ptr<StageScriptCommand> commands;
};
struct StagePlacementFile {
  u32 unused[2];
  Ptr<StageScript> stages;
};
static_assert(sizeof(StageScriptCommand) == 12 && sizeof(StageScript) == 8 && sizeof(StagePlacementFile) == 12);

constexpr uint32_t kListEnd = 0xFFFFFFFF;  ///< in the place of flags

/// The scripts that a file lists, one for each stage. `file.Intact()` tells whether they may be used.
std::span<const StageScript> ConvertPlacements(LoadedFile& file);
/// The first command of a stage; null when it has none, or no file is loaded. Numbers without a stage count as the
/// nearest one.
const StageScriptCommand* StageScriptGet(int32_t stage);
/// Gives one stage another script. Null: all have their own. For trying things out: so far only tests do.
void StageScriptOverride(int32_t stage, const StageScriptCommand* script);

}  // namespace title
