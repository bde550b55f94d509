// What a player has to do for the grades of the results.
#include "sample/sample.h"
#include "title/game/scores/result_grades.h"

namespace sample {
namespace {

const Step kGrades{"grades", [](Folder&) {
                     using namespace title;
                     // After the fourth stage, and at the end. Who boosts and locks on well gets an S.
                     constexpr int kKills[][kGradeCount] = {
                         {540, 445, 350, 235, 120, 0}, {540, 445, 350, 235, 120, 0}, {680, 560, 440, 300, 150, 0}};
                     constexpr int kChains[][kGradeCount] = {
                         {110, 80, 52, 30, 14, 0}, {110, 80, 52, 30, 14, 0}, {150, 105, 68, 38, 18, 0}};
                     constexpr int kTimes[][kGradeCount] = {{175, 188, 202, 224, 266, 840},
                                                            {175, 188, 202, 224, 266, 840},
                                                            {244, 260, 278, 302, 345, 1200},
                                                            {244, 260, 278, 302, 345, 1200}};
                     for (int row = 0; row < int(killGrades.size()); ++row) {
                       std::ranges::copy(kKills[row / 2], killGrades[row]);
                       std::ranges::copy(kChains[row / 2], chainGrades[row]);
                     }
                     for (int row = 0; row < int(timeGrades.size()); ++row)
                       std::ranges::copy(kTimes[row / 2], timeGrades[row]);
                   }};

}  // namespace
}  // namespace sample
