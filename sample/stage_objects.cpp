// What the stages are made of, and how it is laid out.
#include "sample/cloud_sea.h"
#include "sample/sample.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/scenery/stage_sets.h"

namespace sample {
namespace {

using namespace title;

constexpr int kLandBank = 29;

/// From beyond the haze on both sides to what lies behind the player.
StageObjSetParams MakeGrid() {
  return {.cellWidth = 1200,
          .cellDepth = 1200,
          .columns = 13,
          .rows = 10,
          .activeColumns = 13,
          .activeRows = 10,
          .solidColumns = 2,
          .solidRows = 2,
          .playerColumn = 6,
          .playerRow = 1,
          .speed = 1,
          .fades = {{.near = -8400, .far = -10200, .clearColor = kStageObjFogColor, .isOn = true}}};
}

/// Clouds that come up to the player while he leaves a stage. The first set lies so far below him that its squares are
/// left out; what is called is raised again.
StageObjSetParams MakeCloudGrid(bool isFirst) {
  constexpr float kDepth = 3000 - 128;
  StageObjSetParams grid{
      .cellWidth = kCloudSeaWidth,
      .cellDepth = kCloudSeaDepth,
      .columns = 5,
      .rows = 8,
      .activeColumns = 5,
      .activeRows = 8,
      .calledColumns = 5,
      .calledRows = 8,
      .playerColumn = 2,
      .playerRow = 1,
      .speed = 1,
      .fades = {{.near = -5500, .far = -7600, .isOn = true}, {.near = -5200, .far = -7400, .isOn = true}},
      .chainHeight = 40};
  if (isFirst) {
    grid.fades[0] = {.near = 0, .far = -0.5f, .isOn = true};
    grid.callHeight = kDepth;
  }
  return grid;
}

const Step kStageObjects{
    "stage objects", [](Folder&) {
      for (int i = 0; i < kStageCount; ++i) {
        stageObjSets[i] = {.parameters = i, .banks = {kLandBank, kNoBank, kNoBank}};
        stageObjSetParams[i] = MakeGrid();
      }
      for (const int i : {kFirstTransition, kSecondTransition}) {
        stageObjSets[i] = {.parameters = kFirstTransition - 1 - i, .banks = {kNoBank, kNoBank, kNoBank}};
        stageObjSetParams[i] = MakeCloudGrid(i == kFirstTransition);
      }
    }};

}  // namespace
}  // namespace sample
