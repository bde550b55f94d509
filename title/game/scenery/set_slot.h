// The sets of objects that are shown. A set is a grid of records around the player: columns along x, rows into the
// distance, along -z. As he flies on, the records that he leaves behind come back in front of him with new models.
#pragma once

#include "title/engine/math/vector.h"
#include "title/game/scenery/stage_sets.h"

namespace title {

struct DisplayObject;
struct StageScreenFx;

/// Part of a record: what it shows beside its models, by the functions of its kind.
struct StageObjPartEntry {
  s32 kind;  ///< StageObjPartNumber, or one of the title's own
  s32 count;
  Ptr<const void> data;  ///< `count` records of the kind's own
};
struct StageObjPartList {
  s32 count;  ///< at most kPartCount
  Ptr<const StageObjPartEntry> parts;
};
static_assert(sizeof(StageObjPartEntry) == 12 && sizeof(StageObjPartList) == 8);

struct StageObjModelPair {
  s32 near, far;
};

constexpr int32_t kGridSize = 25;
constexpr int32_t kPartCount = 32;
constexpr int32_t kNoModel = -1;

/// What stands in one cell of a grid. Models are kNoModel where there is none.
struct StageObjRecord {
  u8 isVisible;
  alignas(4) s32 model;
  Ptr<const StageObjModelPair> variants;  ///< of `model`, by the row; null: it stays
  s32 layerModels[3];
  s32 secondModel;                ///< what water mirrors of it
  Ptr<DisplayObject> chains[10];  ///< point chains
  u32 unused68[2];
  u32 collision;  ///< mesh, as CollideMeshAdd takes it; 0: none
  u8 hasEntered;  ///< it came back in front with the last scroll, and wants new models
  alignas(4) Matrix matrix;
  f32 layerFades[3];
  f32 rowFades[2];  ///< of StageObjSetSlot::fades
  u8 showsChain[3];
  alignas(4) f32 chainHeights[3];
  Ptr<const StageObjPartList> parts;
  Ptr<DisplayObject> partObjects[kPartCount];  ///< null: not made yet, or the kind has none
  f32 partClock;
  Ptr<f32> groupScales, groupRates, groupTimers;  ///< of parts that are a group of models
};
static_assert(sizeof(StageObjRecord) == 332);

enum SetSlotFlag : uint32_t {
  kSetRunning = 0x1,
  kSetUpdates = 0x2,  ///< calls the kind's update
  kSetDrawn = 0x4,
  kSetSolid = 0x8,        ///< shows its models, which can be hit
  kSetLayerMoves = 0x40,  ///< layer n, as bit 0x40 << n: drawn with what model_motion.h moves
  kSetForTransition = 0x200,
  kSetUsedUp = 0x400,         ///< no rows are left
  kSetEnds = 0x800,           ///< rows that are left behind don't come back
  kSetWithoutAlpha = 0x1000,  ///< its models don't leave their alpha in the picture
  kSetCovers = 0x2000,        ///< it hides a change of sets
  kSetSecondTransition = 0x4000,
};

/// Models that are drawn at a distance from each record's own.
struct StageObjLayer {
  Vec3 offset;
  s32 columns, rows;  ///< that show it
};

struct StageObjSetSlot {
  u32 flags;    ///< SetSlotFlag bits; 0: the slot is free
  s32 set;      ///< row of stageObjSetParams; -1: that of a transition
  Vec3 scroll;  ///< within the cell
  Vec3 translation, scale, secondTranslation;
  Vec3 travelled;   ///< all that it has scrolled
  Vec3 pathOffset;  ///< of the stage's paths from the grid
  f32 level;
  s32 column, row;            ///< cells that it has scrolled by
  s32 columnShift, rowShift;  ///< of these: in the last step
  s32 playerColumn, playerRow;
  f32 speed, heading;                            ///< the heading in radians
  StageObjRecord records[kGridSize][kGridSize];  ///< by column, then row

  f32 cellWidth, cellDepth;
  s32 columns, rows;
  s32 activeColumns, activeRows;
  s32 solidColumns, solidRows;
  s32 calledColumns, calledRows;

  s32 motionModel;  ///< the model that model_motion.h moves for the set
  Vec3 motionScale;
  StageObjLayer layers[3];
  s32 number;  ///< of stageObjSets
  s32 kind;    ///< of stageObjSetKinds
  u32 unused;
  Ptr<DisplayObject> companions[2];
  Ptr<DisplayObject> chain;
  Ptr<DisplayObject> effects[2];
  Ptr<const StageObjSetEntry> entry;
  StageObjFade fades[2];
  f32 callHeight, chainHeight;
  f32 nearestModel;  ///< distance from the player
  s32 pathColumn, pathRow;
};
static_assert(sizeof(StageObjSetSlot) == 207'820);

/// Calls `visit(record, column, row)` for so many columns and rows, row by row.
template <class Slot, class Visit>
void ForEachRecord(Slot& slot, int32_t columns, int32_t rows, Visit&& visit) {
  for (int32_t row = 0; row < rows; ++row) {
    for (int32_t column = 0; column < columns; ++column) visit(slot.records[column][row], column, row);
  }
}

/// Fills a slot with a set of stageObjSets. Waits for its banks when they are to be loaded at once.
void StageObjSlotBind(StageObjSetSlot& slot, int32_t set, bool loadsAtOnce);
/// Empties a slot without releasing anything.
void StageObjSlotReset(StageObjSetSlot& slot);
/// Releases what a running slot holds, and empties it.
void StageObjSlotRelease(StageObjSetSlot& slot);

/// Moves the records by the cells that the slot has scrolled. False when it hasn't.
bool StageObjGridScroll(StageObjSetSlot& slot);
/// Ends the parts of a record.
void StageObjRecordRelease(StageObjRecord& record);

enum class StageObjTransition : int32_t { Idle, Begin, Cover, Load, Wait, Swap, Uncover };

enum StageObjMgrFlag : uint32_t {
  kMgrDraws = 0x80000000,
  kMgrStaysInPlace = 0x40000000,  ///< without the player's place in the world
  kMgrMoves = 0x20000000,
  kMgrLoadsAtOnce = 0x10000000,  ///< the next set
};

enum StageObjSlotNumber : int { kCurrentSet, kIncomingSet, kTransitionSet, kSuspendedSet };

constexpr int32_t kNoSet = -1;

/// The work area of task 11.
struct StageObjMgrWork {
  u32 unused0;
  u32 flags;  ///< StageObjMgrFlag bits
  s32 stage;
  s32 nextSet;  ///< or kNoSet
  u32 frames;
  StageObjSetSlot slots[4];  ///< by StageObjSlotNumber
  s32 motionModel, incomingMotionModel;
  u32 unused831308[3];
  Vec3 movement;  ///< of the player, in this frame
  Vec3 offset;
  u32 unused831344[3];
  f32 pitch;
  Ptr<const StageScreenFx> screenFx;
  u32 unused831364;
  s32 transition, nextTransition;  ///< StageObjTransition
  f32 cover;                       ///< how far the transition set hides the others, 0 to 1
  u8 isReady;                      ///< the incoming set is loaded
  u8 holds;                        ///< a transition is to start, and waits before it uncovers the new set
  u8 cuts;                         ///< it uncovers it at once
  u8 unused831383;
  u8 usesSecondSet;  ///< for the transition
  alignas(4) f32 screenFxPhase;
};
static_assert(sizeof(StageObjMgrWork) == 831'392);

// Steps of the manager's update, in this order: before and after its objects are moved.

void StageObjTransitionStep(StageObjMgrWork& work);
void StageObjScreenFxStep(StageObjMgrWork& work);
void StageObjLightViewStep();

}  // namespace title
