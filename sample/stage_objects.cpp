// What the stages are made of, and how it is laid out.
#include "sample/collisions.h"
#include "sample/sample.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

using namespace title;

constexpr int kFirstTransition = 38, kSecondTransition = 39;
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

/// Clouds that come up to the player while he leaves a stage.
StageObjSetParams MakeCloudGrid() {
  return {.cellWidth = 900,
          .cellDepth = 700,
          .columns = 7,
          .rows = 7,
          .activeColumns = 7,
          .activeRows = 7,
          .calledColumns = 7,
          .calledRows = 7,
          .playerColumn = 3,
          .playerRow = 0,
          .speed = 1,
          .fades = {{}, {.near = -3000, .far = -4700, .isOn = true}},
          .chainHeight = 260};
}

const Step kStageObjects{
    "stage objects", [](Folder&) {
      for (int i = 0; i < kStageCount; ++i) {
        stageObjSets[i] = {.parameters = i, .banks = {kLandBank, kNoBank, kNoBank}};
        stageObjSetParams[i] = MakeGrid();
      }
      for (const int i : {kFirstTransition, kSecondTransition}) {
        stageObjSets[i] = {.parameters = kFirstTransition - 1 - i, .banks = {kNoBank, kNoBank, kNoBank}};
        stageObjSetParams[i] = MakeCloudGrid();
      }
    }};

}  // namespace
}  // namespace sample
