// What the stage's task keeps while a stage is played, for the code that runs the stage. Everybody else asks
// stage_work.h.
#pragma once

#include <array>

#include "title/engine/core/containers.h"
#include "title/game/enemies/partner_damage.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/stages/stage_placement.h"

namespace title {

constexpr int32_t kStageEntryLimit = 256;
constexpr int32_t kAimedAtLimit = 32;

/// What became of an entry, for when its stage is played again.
struct StageObjState {
  bool isGone;
  int32_t damage;
};

struct StageTaskWork {
  float progress;  ///< of the player, as the script counts it
  Vec3 travel;     ///< of the player in the stage
  Vec3 playerPosition;
  Vec3 playerProjected;  ///< on the screen, and the depth
  Matrix viewFrame, viewFrameInverse;

  List<StageWorldEntry> entries;       ///< from the oldest on; at most kStageEntryLimit
  Map<int32_t, StageObjState> states;  ///< by the ids of entries
  Vector<StageWorldEntry*> aimedAt;    ///< at most kAimedAtLimit
  StageWorldEntry* pursuer;            ///< that the player can shake off

  // The script.
  int32_t stage;  ///< whose script it is
  const StageScriptCommand* command;
  float commandProgress;                                ///< at which it runs
  int32_t commandNumber, placementNumber, childNumber;  ///< from them come the ids of entries
  bool clearsStates;                                    ///< when the script starts again
  bool hasBegun, isScriptOver;
  bool isRestricted;  ///< it places only targets of events, and what isn't an enemy

  // Whether the stage can end.
  bool isCleared;  ///< all targets are gone that have to
  bool isWon;
  bool isEnded;   ///< whatever is left
  bool isHeldUp;  ///< by an event

  /// The entries that are there now.
  struct {
    int32_t all, active;
    int32_t optional, staying;  ///< of the active ones
    int32_t carried;
    int32_t needed;  ///< for the stage to end: no others come before they are gone
    int32_t aimable, aimedAt;
  } census;

  /// Targets of events.
  struct {
    int32_t placed;
    int32_t byPlayer, byAnybody;
    int32_t minor;                              ///< that give no credit
    int32_t ofMinorByPlayer, ofMinorByAnybody;  ///< whose partners give none
  } kills;

  /// How far enemies and shots are left behind sideways: less while the player turns hard.
  struct {
    float factor;
    std::array<float, 2> weights, previousWeights;  ///< to the right and to the left
    float timer;
    bool isLatched;
  } sideDrift;

  /// What has to happen until the next radio message about it.
  struct {
    int32_t activations, shots, kills, waves;
  } untilCue;

  PartnerHits told;               ///< of the player
  Vector<EntryHit> partnersHits;  ///< for the next update

  /// Entries whose damage the partner's machine knows.
  struct {
    List<int32_t> ids;   ///< from the oldest on; at most 8
    bool isAsking;       ///< about the oldest
    int32_t framesLeft;  ///< until it is asked again
  } damageQueries;
};

/// Null without a stage.
StageTaskWork* StageTaskGetWork();

/// Runs the script from its first command.
void StageScriptRestart(StageTaskWork& work);
/// Runs the next command when the player has come far enough.
void StageScriptStep(StageTaskWork& work);
void StageRemoveAll(StageTaskWork& work);

/// A new entry, with an id. Null without room.
StageWorldEntry* StageWorldAddEntry(StageTaskWork& work);
/// Null without such an entry, and without a stage.
StageWorldEntry* StageWorldFind(int32_t id);

/// The state of an entry that had none yet says that it is there and whole.
StageObjState& StageObjStateGet(StageTaskWork& work, int32_t id);
bool StageObjIsGone(const StageWorldEntry& entry);

}  // namespace title
