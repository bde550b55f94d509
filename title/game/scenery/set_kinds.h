// What the sets of objects do, each by its own functions. New kinds of sets and parts are rows of the two tables.
#pragma once

#include "title/game/scenery/set_slot.h"

namespace title {

/// Null: nothing is done.
struct StageObjSetKind {
  void (*setUp)(StageObjSetSlot& slot) = nullptr;        ///< fills the grid of a slot that was just bound
  void (*update)(StageObjSetSlot& slot) = nullptr;       ///< scrolls the grid; the matrix stack holds the slot's place
  void (*release)(StageObjSetSlot& slot) = nullptr;      ///< releases what the others made
  void (*drawRecord)(StageObjRecord& record) = nullptr;  ///< the matrix stack holds the record's place
  int32_t motionModel = kNoModel;                        ///< StageObjSetSlot::motionModel: the sky
};
/// The kind of each of the stageObjSets, unless StageObjSetLike names another one for it.
extern const StageObjSetKind stageObjSetKinds[kStageObjSetCount];
/// The set whose kind this one has, as the title's data tell.
int32_t StageObjSetLike(int32_t set);

// Kinds whose records are given by tables.
void StageObjSetupFadeSlope(StageObjSetSlot& slot);
void StageObjSetupNearFar7(StageObjSetSlot& slot);
void StageObjSetupFadeRamp(StageObjSetSlot& slot);
void StageObjSetupPlayerModelFade(StageObjSetSlot& slot);
void StageObjSetupRowCycle8(StageObjSetSlot& slot);
void StageObjSetupFixedModel(StageObjSetSlot& slot);
void StageObjSetupRowIndexed(StageObjSetSlot& slot);
void StageObjSetupFixedKind15(StageObjSetSlot& slot);
void StageObjSetupNearFar3(StageObjSetSlot& slot);
void StageObjSetupEffectsModel(StageObjSetSlot& slot);
void StageObjSetupCellList5(StageObjSetSlot& slot);
void StageObjSetupRowCycle12(StageObjSetSlot& slot);
void StageObjSetupRowCycle13(StageObjSetSlot& slot);
void StageObjSetupPlayerModel(StageObjSetSlot& slot);
void StageObjSetupUniformA(StageObjSetSlot& slot);
void StageObjSetupUniformB(StageObjSetSlot& slot);
void StageObjSetupPattern24(StageObjSetSlot& slot);
void StageObjSetupRowTableSet(StageObjSetSlot& slot);
void StageObjHandlerStepOnly(StageObjSetSlot& slot);
void StageObjHandlerNearFar3(StageObjSetSlot& slot);
void StageObjHandlerNearFar7(StageObjSetSlot& slot);

// Kinds whose records are picked by chance.
void StageObjSetupRefillInMode7(StageObjSetSlot& slot);
void StageObjSetupRefill(StageObjSetSlot& slot);
void StageObjSetupFamilyRefill(StageObjSetSlot& slot);
void StageObjSetupFamilyRefillModels(StageObjSetSlot& slot);
void StageObjHandlerRefillInMode7(StageObjSetSlot& slot);
void StageObjHandlerRefill(StageObjSetSlot& slot);
void StageObjHandlerFamilyRefill(StageObjSetSlot& slot);

// Shared by the kinds.

/// Gives every record that has two models the near one in the first rows, and the far one in the others.
void StageObjApplyKindVariants(StageObjSetSlot& slot, int32_t nearRows);
/// Fills the records that have entered the grid of set 6.
void StageObjRefillFamilyModels(StageObjSetSlot& slot);

// Kinds with chains of points.
void StageObjSetupChains10(StageObjSetSlot& slot);
void StageObjSetupChains10Mixed(StageObjSetSlot& slot);
void StageObjSetupChains3(StageObjSetSlot& slot);
void StageObjHandlerChains10Companion(StageObjSetSlot& slot);
void StageObjHandlerChains3Fade(StageObjSetSlot& slot);
void StageObjReleaseChains10(StageObjSetSlot& slot);
void StageObjReleaseChains3(StageObjSetSlot& slot);
void StageObjDrawChains10(StageObjRecord& record);
void StageObjDrawChains3(StageObjRecord& record);

// Kinds with a layer that fades by its distance.
void StageObjHandlerFadeSlope(StageObjSetSlot& slot);
void StageObjHandlerFadeRamp(StageObjSetSlot& slot);

// Kinds with objects and effects beside the grid.
void StageObjHandlerPlayerModelFade(StageObjSetSlot& slot);
void StageObjHandlerFamilyRefillModels(StageObjSetSlot& slot);
void StageObjHandlerFixedModel(StageObjSetSlot& slot);
void StageObjHandlerFixedKind15(StageObjSetSlot& slot);
void StageObjHandlerEffectsModel(StageObjSetSlot& slot);
void StageObjHandlerPlayerModel(StageObjSetSlot& slot);
void StageObjReleaseObject(StageObjSetSlot& slot);
void StageObjReleaseTwoObjects(StageObjSetSlot& slot);
void StageObjReleaseEffects(StageObjSetSlot& slot);

/// A part of a record, as the functions of its kind get it.
struct StageObjPart {
  const StageObjPartEntry& entry;
  StageObjRecord& record;
  StageObjSetSlot& slot;
  float level;  ///< how much of it is shown, 0 to 1
};

/// Null: nothing is done. A part whose kind has no `create` has no object.
struct StageObjPartKind {
  DisplayObject* (*create)(const StageObjPart& part) = nullptr;  ///< null: asked again in the next frame
  void (*update)(const StageObjPart& part, DisplayObject* object) = nullptr;
  void (*draw)(const StageObjPart& part) = nullptr;
  int recordSize = 0;  ///< of StageObjPartEntry::data; 0: it needs none
};
/// One that does nothing when the part's data aren't there.
const StageObjPartKind& StageObjPartKindOf(const StageObjPartEntry& part);

}  // namespace title
