// The way through the stages.
#include <algorithm>

#include "sample/sample.h"
#include "sample/stages/stages.h"
#include "title/engine/world/stage_place.h"
#include "title/game/session/stage_table.h"

namespace sample {
namespace {

const title::StageTableRow kRoute[] = {
    {0, {kArchipelagoStage, -1, -1}},
    {title::kBranchIsChosen, {kStormStage, kCanyonStage, -1}},
    {title::kRowEndSequence, {kAscentStage, -1, -1}},
    {title::kRowClosingRun, {kFortressStage, -1, -1}},
    {-1, {}},
};

const Step kStages{"stages", [](Folder&) {
                     std::ranges::copy(kRoute, title::stageTable.begin());
                     title::stageKinds[kCanyonStage] = 1;
                   }};

}  // namespace
}  // namespace sample
