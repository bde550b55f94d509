// Which effects stay behind in the world, and which fly along with the player.
#include "title/engine/world/stage_points.h"
#include "sample/sample.h"

namespace sample {
namespace {

const Step kStagePoints{"stage points", [](Folder&) {
                          // Steering shifts enemies and shots aside; mines and blasts stay where they are.
                          constexpr int kFlyingAlong = 3;
                          for (auto& group : title::stagePointDefs) {
                            for (auto& set : group) {
                              for (int i = 0; i < title::kStagePoints; ++i) {
                                set[i] = {.scaleX = 1, .offsetY = 1, .scaleZ = i < kFlyingAlong ? 0.f : 1.f};
                              }
                            }
                          }
                        }};

}  // namespace
}  // namespace sample
