#include <algorithm>

#include "sample/sample.h"
#include "title/stageobjects/stage_sets.h"
#include "title/stagestate/stage_table.h"
#include "title/tasks/game_state.h"

namespace sample {
namespace {

/// The route: at two places the player chooses between two stages.
const title::StageTableRow kRoute[] = {
    {0, {0, -1, -1}},
    {0, {1, -1, -1}},
    {title::kBranchIsChosen, {2, 3, -1}},
    {0, {4, -1, -1}},
    {0, {5, -1, -1}},
    {title::kRowEndSequence, {6, -1, -1}},
    {0, {7, -1, -1}},
    {0, {8, -1, -1}},
    {0, {9, -1, -1}},
    {title::kBranchIsChosen, {10, 11, -1}},
    {0, {12, -1, -1}},
    {0, {13, -1, -1}},
    {0, {14, -1, -1}},
    {title::kRowEndSequence, {15, -1, -1}},
    {title::kRowEndSequence, {16, -1, -1}},
    {-1, {}},
};
constexpr int kFlownThrough[] = {4, 8, 12};
constexpr int kSceneryBank = 0;

const Step kStages{
    "stages", [](Folder&) {
      std::ranges::copy(kRoute, title::stageTable.begin());
      for (const int stage : kFlownThrough) title::stageKinds[stage] = 1;
      for (int stage = 0; stage < title::kStageCount; ++stage) {
        title::stageObjSets[stage] = {.parameters = stage, .banks = {kSceneryBank, title::kNoBank, title::kNoBank}};
      }
    }};

}  // namespace
}  // namespace sample
