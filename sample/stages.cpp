#include <algorithm>

#include "sample/sample.h"
#include "title/stagestate/stage_table.h"
#include "title/tasks/game_state.h"

namespace sample {
namespace {

/// The archipelago; a convoy in a storm, or a canyon; the way up to a fortress, and the fortress.
const title::StageTableRow kRoute[] = {
    {0, {6, -1, -1}},
    {title::kBranchIsChosen, {8, 9, -1}},
    {title::kRowEndSequence, {21, -1, -1}},
    {title::kRowClosingRun, {19, -1, -1}},
    {-1, {}},
};
constexpr int kCanyon = 9;

const Step kStages{"stages", [](Folder&) {
                     std::ranges::copy(kRoute, title::stageTable.begin());
                     title::stageKinds[kCanyon] = 1;
                   }};

}  // namespace
}  // namespace sample
