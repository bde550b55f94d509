// Plays scenes with a moving camera. What runs is told by title/engine/world/played_scene.h.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Scenes with something of their own.
enum SceneNumber : int32_t {
  kClimbScene = 1,
  kCreditsScene = 9,
  // The first of three in a row, one for each of the player's aircraft.
  kEndScene = 24,
  kTakeOffScene = 28,
  kArrivalScene = 31,
  kSecondArrivalScene = 34,  ///< of the second player
  kClosingScene = 37,
  kFirstEndingScene = 40,  ///< there are three endings, with two scenes each
  // While the records are shown: those of single players, and of pairs.
  kSoloRecordsScene = 58,
  kPairRecordsScene = 59,
};
constexpr int32_t kSceneAircraft = 3;
/// Each ending, 0 to 2, has two scenes.
constexpr int32_t EndingScene(int32_t ending, int32_t part, int32_t aircraft = 0) {
  return kFirstEndingScene + (2 * ending + part) * kSceneAircraft + aircraft;
}

/// Task 39.
void Task39Create(uint32_t runMode);
/// Reads what a scene needs in the background. One that nobody has prepared stands still for it at its start.
void ScenePrepare(int32_t scene);
/// The set of stage objects that a scene takes place in; kStagesScenery: that of the stage.
int32_t SceneGetScenery(int32_t scene);
constexpr int32_t kStagesScenery = -1;
/// Plays a scene, from 1 on. Does nothing while another one is played.
void Task39Start(int32_t scene);
/// Ends it in the next update.
void Task39RequestStop();

/// Where the scene stands in the world.
void Task39SetBaseMatrix(const Matrix& matrix);
/// Whether there are black bars above and below the picture.
void Task39SetFlag200(bool on);

/// Whether the picture is sharp only where the camera looks. So far nobody asks.
bool Task39GetScreenFxOn();

}  // namespace title
