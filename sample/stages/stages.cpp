// The way through the stages.
#include <algorithm>

#include "sample/sample.h"
#include "sample/stages/stages.h"
#include "title/engine/world/stage_place.h"
#include "title/game/session/stage_table.h"

namespace sample {
namespace {

// Each row holds its flags, then up to three stages, with -1 in places that stay free. The four
// rows with two stages carry kBranchIsChosen.
const title::StageTableRow kRoute[] = {
    {0, {kArchipelagoStage, -1, -1}},
    {title::kBranchIsChosen, {kStormStage, kCanyonStage, -1}},
    {title::kBranchIsChosen, {kMoonlightStage, kHarborStage, -1}},
    {title::kBranchIsChosen, {kFleetStage, kGorgeStage, -1}},
    {title::kBranchIsChosen | title::kRowEndSequence, {kAscentStage, kSunsetStage, -1}},
    {title::kRowClosingRun, {kFortressStage, -1, -1}},
    {-1, {}},
};

const Step kStages{"stages", [](Folder&) {
                     // Fills only the seven rows at the front; what lies behind them stays as it
                     // is.
                     std::ranges::copy(kRoute, title::stageTable.begin());
                     for (int stage = 0; stage < title::kStageCount; ++stage) {
                       // True for kCanyonStage and kGorgeStage alone.
                       title::stageKinds[stage] = IsBetweenWalls(stage);
                     }
                   }};

}  // namespace
}  // namespace sample
