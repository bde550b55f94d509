/*
 * Draws the slots of the scenery one after the other, once the background has its colour. For each
 * slot the records out of view are hidden, then each visible record's matrix is loaded and its
 * models, its layers and the drawing of the set's kind follow; the parts come last. Matrix stack
 * and pass mask are shared by all of this. Each push has its pop, while the mask is set anew
 * before models are drawn and goes back to the main pass at the end.
 */
#include "title/game/scenery/scenery_draw.h"

#include <cmath>

#include "title/engine/frame/render_setup.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/math/color.h"
#include "title/engine/math/math.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/record_passes.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

const Constant<float> kOpaqueLayer{0x82008C18, 0.99f};
const Constant<float> kToneOffset{0x8200238C, 1.5f};
const Constant<double> kToneBase{0x8201A008, 2};

constexpr uint32_t kMain = 1 << kSceneMain, kMirrored = 1 << kSceneMirrored, kAlpha = 1 << kSceneAlpha;
constexpr int kTransitionLight = 4;

/// As bright as the picture shows it.
uint32_t FogColor(const Environment& environment) {
  const Vec4 &fog = environment.fogColor, &global = RenderGetGlobalColor();
  Vec4 color{};
  for (int i = 0; i < 3; ++i) {
    const float light = fog[i] * global[i] * fog.w;
    // The curve 1 - 2^-(x * (x + 1.5)) takes 0 to 0, 0.5 to 0.5 and 1 to about 0.82, so strong
    // light nears 1 gradually instead of being cut off.
    color[i] = static_cast<float>(1 - std::pow(+kToneBase, -(light * (light + kToneOffset))));
  }
  return ColorFromFloat4(color);
}

/// False when there is no set in the slot.
bool StageObjSlotClearColor(const StageObjSetSlot& slot) {
  // Whether the slot is drawn doesn't matter here: a set that runs unseen still gives the
  // background its colour.
  if (!(slot.flags & kSetRunning)) return false;
  uint32_t color = slot.fades[0].clearColor;
  const Environment& environment = Task55StateGetBlock();
  // kStageObjFogColor is a mark for the fog's colour, worked out anew in each frame. Other values
  // are colours themselves.
  if (color == kStageObjFogColor && environment.hasFog) color = FogColor(environment);
  RenderSetClearColorRgb(color);
  return true;
}

void DrawFaded(int32_t model, float level) {
  // Compares with a tolerance, as a level that was calculated may miss 1 by a little. Full models
  // go without blending.
  if (std::abs(level - 1) < kMathEpsilon) {
    RenderDrawModelById(model);
  } else {
    RenderDrawModelByIdAlpha(model, true, level);
  }
}

void DrawLayer(const StageObjLayer& layer, int32_t model, float level, bool moves) {
  // The record's matrix is on the stack; the offset applies to this layer alone and is gone with
  // the pop.
  MatrixPush();
  MatrixTranslate(layer.offset);
  MatrixSubmit();
  // Layers are drawn in the main pass only. The mask stays that way afterwards, which is why
  // DrawModels sets its own for the next record.
  RenderSetPassMask(kMain);
  if (moves) {
    // The entry is made active before it is drawn. Moving layers get their level as it is, without
    // the limit of kOpaqueLayer.
    Task12ActivateEntry(model);
    Task12DrawEntryModel(model, level);
  } else if (level < kOpaqueLayer) {
    RenderDrawModelByIdAlpha(model, true, level);
  } else {
    RenderDrawModelById(model);
  }
  MatrixPop();
}

void DrawModels(const StageObjSetSlot& slot, const StageObjRecord& record, int32_t column, int32_t row) {
  if (record.secondModel != kNoModel) {
    RenderSetPassMask(kMirrored);
    RenderDrawModelById(record.secondModel);
  }
  RenderSetPassMask(slot.flags & kSetWithoutAlpha ? kMain : kMain | kAlpha);
  // Holds for the record's main model alone. The pop tests the same flag, so pushes and pops
  // match.
  if (slot.flags & kSetForTransition) LightSelectPushSet(kTransitionLight);
  DrawFaded(record.model, slot.fades[0].isOn ? +record.rowFades[0] : 1);
  if (slot.flags & kSetForTransition) LightSelectPop();
  for (int i = 0; i < 3; ++i) {
    const StageObjLayer& layer = slot.layers[i];
    // A layer may cover fewer columns and rows than the slot; cells beyond have a record but no
    // layer.
    if (record.layerModels[i] == kNoModel || column >= layer.columns || row >= layer.rows) continue;
    // Each layer has its own bit: kSetLayerMoves for the first, shifted by one and by two for the
    // others.
    DrawLayer(layer, record.layerModels[i], record.layerFades[i], slot.flags & kSetLayerMoves << i);
  }
}

void StageObjRecordPartsDraw(StageObjSetSlot& slot) {
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&slot](StageObjRecord& record, int32_t, int32_t) {
    if (!record.parts) return;
    for (int32_t i = 0; i < record.parts->count; ++i) {
      const StageObjPartEntry& part = record.parts->parts[i];
      // Goes by the first fade, whereas the updates prefer the second when it is on. Records
      // hidden by the culling are not left out, so parts may show although their cell doesn't.
      if (const auto draw = StageObjPartKindOf(part).draw) draw({part, record, slot, record.rowFades[0]});
    }
  });
}

void StageObjSlotDraw(StageObjSetSlot& slot) {
  constexpr uint32_t kShown = kSetRunning | kSetDrawn;
  // Both flags are needed; one alone leaves the slot undrawn.
  if ((slot.flags & kShown) != kShown) return;
  StageObjCullRecords(slot);
  const auto drawRecord = stageObjSetKinds[slot.kind].drawRecord;
  MatrixPush();
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t column, int32_t row) {
    // Leaves only this record; the others go on.
    if (!record.isVisible) return;
    MatrixLoad(record.matrix);
    MatrixSubmit();
    if (slot.flags & kSetSolid) DrawModels(slot, record, column, row);
    // The kind's own drawing may cover a smaller part of the grid than the models do, and happens
    // even if the slot isn't solid.
    if (!drawRecord || column >= slot.calledColumns || row >= slot.calledRows) return;
    MatrixPush();
    MatrixTranslate({0, slot.callHeight, 0});
    drawRecord(record);
    MatrixPop();
  });
  StageObjRecordPartsDraw(slot);
  MatrixPop();
}

}  // namespace

void StageObjMgrDraw(StageObjMgrWork* work) {
  if (!(work->flags & kMgrDraws)) return;
  MatrixPushIdentity();
  // The transition set is asked only if there is no current one, and if neither runs the clear
  // colour stays as it is.
  if (!StageObjSlotClearColor(work->slots[kCurrentSet])) StageObjSlotClearColor(work->slots[kTransitionSet]);
  for (const StageObjSlotNumber number : {kCurrentSet, kIncomingSet, kTransitionSet}) {
    StageObjSlotDraw(work->slots[number]);
  }
  MatrixPop();
  RenderSetPassMask(kMain);
}

}  // namespace title
