// What a player has to do for the grades of the results.
#include "sample/sample.h"
#include "title/game/scores/result_grades.h"

namespace sample {
namespace {

const Step kGrades{"grades", [](Folder&) {
                     using namespace title;
                     // After the second stage, and at the end. Who boosts and locks on well gets an S.
                     constexpr int kKills[][kGradeCount] = {
                         {85, 72, 58, 42, 22, 0}, {85, 72, 58, 42, 22, 0}, {150, 128, 105, 75, 40, 0}};
                     constexpr int kChains[][kGradeCount] = {
                         {90, 65, 42, 25, 12, 0}, {90, 65, 42, 25, 12, 0}, {120, 85, 55, 32, 15, 0}};
                     constexpr int kTimes[][kGradeCount] = {{118, 126, 135, 150, 180, 600},
                                                            {118, 126, 135, 150, 180, 600},
                                                            {230, 245, 262, 285, 325, 1200},
                                                            {230, 245, 262, 285, 325, 1200}};
                     for (int row = 0; row < int(killGrades.size()); ++row) {
                       std::ranges::copy(kKills[row / 2], killGrades[row]);
                       std::ranges::copy(kChains[row / 2], chainGrades[row]);
                     }
                     for (int row = 0; row < int(timeGrades.size()); ++row)
                       std::ranges::copy(kTimes[row / 2], timeGrades[row]);
                   }};

}  // namespace
}  // namespace sample
