// What the stages are made of.
#include "sample/sample.h"
#include "title/stageobjects/stage_sets.h"

namespace sample {
namespace {

const Step kStageObjects{"stage objects", [](Folder&) {
                           for (title::StageObjSetParams& set : title::stageObjSetParams) {
                             set = {.cellWidth = 400,
                                    .cellDepth = 400,
                                    .columns = 25,
                                    .rows = 25,
                                    .activeColumns = 25,
                                    .activeRows = 25,
                                    .playerColumn = 12,
                                    .playerRow = 2,
                                    .speed = 1,
                                    .fades = {{.near = -7800, .clearColor = title::kStageObjFogColor, .isOn = true}}};
                           }
                         }};

}  // namespace
}  // namespace sample
