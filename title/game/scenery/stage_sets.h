// The sets of objects that stages are made of, by their numbers. The first 38 belong to the stages, the last two cover
// the change from one stage to the next.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int32_t kNoBank = -1;
constexpr int32_t kStageObjSetCount = 40;
/// Those that are shown apart from their stages: in scenes, and while one stage turns into the next.
enum StageObjSetNumber : int32_t {
  kEndingSet = 13,
  kCloudSet = 23,
  kMorningSet = 24,
  kDeckSet = 27,
  kSmokeSet = 28,
  kSpraySet = 29,
  kFirstTransition = 38,
  kSecondTransition = 39,
};

struct StageObjSetEntry {
  s32 parameters;  ///< row of stageObjSetParams, and the set's collision files; -1 and -2: those of the two transitions
  Ptr<const void> data;
  u32 reserved;
  s32 banks[3];  ///< resource banks, or kNoBank
  u32 setUp;     ///< address of the title's routine that fills the set: those with the same one are alike
};
static_assert(sizeof(StageObjSetEntry) == 28);

/// Rows of a grid fade out between two distances.
struct StageObjFade {
  f32 near, far;
  u32 clearColor;  ///< 0xRRGGBB, of the first one; kStageObjFogColor: made from the stage's fog
  u8 isOn;
  u8 unused[3];
};
constexpr uint32_t kStageObjFogColor = 0xFFFFFF00;

/// How a set's grid is laid out: see StageObjSetSlot.
struct StageObjSetParams {
  f32 cellWidth, cellDepth;
  s32 columns, rows;              ///< at most kGridSize each
  s32 activeColumns, activeRows;  ///< of those: that are placed and drawn
  s32 calledColumns, calledRows;  ///< of those: that the kind's drawRecord gets
  s32 solidColumns, solidRows;    ///< that can be hit: to each side of the player, and before him
  s32 playerColumn, playerRow;
  f32 speed;    ///< share of the player's movement
  f32 heading;  ///< in degrees
  StageObjFade fades[2];
  f32 callHeight;  ///< of what drawRecord draws, above the record
  f32 chainHeight;
};
static_assert(sizeof(StageObjFade) == 16 && sizeof(StageObjSetParams) == 96);

extern const Static<StageObjSetEntry[kStageObjSetCount]> stageObjSets;
extern const Static<StageObjSetParams[kStageObjSetCount]> stageObjSetParams;

}  // namespace title
